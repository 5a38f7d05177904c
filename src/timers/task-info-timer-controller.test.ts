/*
 * Follows one task's timer through start, pause and stop, using the controller over a real timers
 * reducer and no epics, so nothing is sent.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { ReduxAction } from '~/state/action'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { buildState$ } from '~/state/store/store-service'
import { timersSlice } from './store'
import { TaskInfoTimerController } from './task-info-timer-controller'

afterEach(() => void vi.useRealTimers())

it('shows a page the timer of its task, and acts on it', () => {
  vi.useFakeTimers()
  const store = buildTestStore(
    (state: RootState | undefined, action: ReduxAction) =>
      ({ timers: timersSlice.reducers.timers(state?.timers, action) }) as RootState,
    [],
  )
  const task = { id: 't1', collection: 'tasks', name: 'Dig' }
  const controller = new TaskInfoTimerController(task, 'Chimney', {
    state$: buildState$(store as never),
    dispatch: store.dispatch,
  })
  const shown = vi.fn()
  controller.state$().subscribe(shown)
  // Before the start there is no timer, and only the base props are shown.
  expect(shown.mock.lastCall).toEqual([expect.objectContaining({ isStopped: true })])
  controller.onStart()
  expect(shown.mock.lastCall).toMatchObject([
    { isStarted: true, isStopped: false, parentName: 'Chimney' },
  ])
  // The controller must be subscribed by now, since onPause acts on the timer it saw last.
  vi.advanceTimersByTime(5000)
  controller.onPause()
  expect(shown.mock.lastCall).toMatchObject([{ isStarted: false, totalTime: 5000 }])
  controller.onStop()
  // A stopped timer is no longer found for the task, so the base props return without a total.
  expect(shown.mock.lastCall?.[0]).not.toHaveProperty('totalTime')
  // One call each for subscribing, start, pause and stop; a further call would mean that unchanged
  // timers are emitted again.
  expect(shown).toHaveBeenCalledTimes(4)
})
