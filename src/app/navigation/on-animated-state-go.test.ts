/*
 * Runs the epic on a hand-fed stream of actions and collects its answers. The first test proves
 * the order of its two effects, the second that one failure does not end it.
 */
import { Subject } from 'rxjs'
import { describe, expect, it, vi } from 'vitest'
import { stateGo } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import type { EpicDependencies, EpicStore } from '~/state/epics/epic'
import { onAnimatedStateGo } from './on-animated-state-go'
import { stateGoBack, stateGoForward } from './router-actions'

/**
 * The store stays empty because the epic does not read it.
 */
const run = (nextDirection: (direction: string) => void) => {
  const action$ = new Subject<ReduxAction>()
  const answers: ReduxAction[] = []
  const dependencies = { $viewSwitcher: { nextDirection } } as unknown as EpicDependencies
  onAnimatedStateGo(action$, {} as EpicStore, dependencies).subscribe((a) => answers.push(a))
  return { action$, answers }
}

describe('onAnimatedStateGo', () => {
  it('sets the direction first, then asks for the state with its parameters', () => {
    const order: unknown[] = []
    // The number of answers is noted along with each direction: 0 and then 1 show that the
    // direction was set before its own answer came out.
    const { action$, answers } = run((direction) => order.push(direction, answers.length))
    action$.next(stateGoBack({ state: 'app.settings' }))
    action$.next(stateGoForward({ state: 'app.tasks', params: { taskId: 't1' } }))
    expect(order).toEqual(['back', 0, 'forward', 1])
    expect(answers).toEqual([stateGo('app.settings'), stateGo('app.tasks', { taskId: 't1' })])
  })

  it('survives a view switcher that throws', () => {
    vi.useFakeTimers()
    // Only the first call throws; later ones do nothing and let the epic go on.
    const nextDirection = vi.fn().mockImplementationOnce(() => {
      throw new Error('no page')
    })
    const { action$, answers } = run(nextDirection)
    action$.next(stateGoBack({ state: 'lost' }))
    // Time must pass before the next action, so that the error handler can take up the stream
    // again.
    vi.advanceTimersByTime(102)
    action$.next(stateGoBack({ state: 'app.settings' }))
    // The throw comes before the route is asked for, so the first action leaves no answer.
    expect(answers).toEqual([stateGo('app.settings')])
    vi.useRealTimers()
  })
})
