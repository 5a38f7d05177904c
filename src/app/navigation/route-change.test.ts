/*
 * Checks two epics that follow a change of page, one that names the document and one that holds
 * back taps, on fake timers so that moments can be tested to the millisecond. Actions go in
 * through a subject, and the effects are read from the document itself.
 */
import { ReplaySubject, Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { type RouterState, stateChangeStart, stateChangeSuccess } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import { onLocationChange } from './on-location-change'
import { onNavBlockClicks } from './on-nav-block-clicks'

beforeEach(() => {
  // The function returned here runs after each test and gives the real timers back.
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it('names the document after the page, in the texts that have arrived', () => {
  const action$ = new Subject<ReduxAction>()
  // It replays its last value, so pages entered after the texts have come need no further signal.
  const loaded$ = new ReplaySubject<void>(1)
  const $translate = { loaded$, text: (key: string) => `text of ${key}` }
  const subscription = onLocationChange(
    action$,
    {} as EpicStore,
    { $translate } as never,
  ).subscribe()
  const enter = (title?: string) =>
    action$.next(stateChangeSuccess({ currentState: { name: 'any', title } } as RouterState))

  document.title = 'before'
  enter('a.title')
  enter('b.title')
  expect(document.title).toBe('before')
  loaded$.next()
  expect(document.title).toBe('text of b.title')
  enter()
  expect(document.title).toBe('text of b.title')
  subscription.unsubscribe()
})

describe('taps during a change of page', () => {
  const action$ = new Subject<ReduxAction>()
  const subscription = onNavBlockClicks(action$, {} as EpicStore, {} as never).subscribe()
  // Outlasts the longest block of 2000 ms, so no test starts with the block of the one before.
  afterEach(() => vi.advanceTimersByTimeAsync(5000))

  /** A change that ends, well or badly, after so many ms. */
  const start = (duration: number, isRefused = false) => {
    const promise = new Promise((resolve, reject) =>
      setTimeout(isRefused ? reject : resolve, duration),
    )
    action$.next(stateChangeStart({ evt: { promise } } as never))
  }
  const isBlocked = () => document.querySelector('.click-block') !== null
  const blockedAt = async (...moments: number[]) => {
    const found: boolean[] = []
    let now = 0
    for (const moment of moments) {
      // The moments count from the call and must ascend: 499 and 501 advance the clock by 499,
      // then by 2.
      await vi.advanceTimersByTimeAsync(moment - now)
      now = moment
      found.push(isBlocked())
    }
    return found
  }

  // The block ends once both 500 ms and the change are over: 100 gives 500, and 1200 gives 1200. A
  // change of 9000 is cut off at the limit of 2000.
  it.each([
    ['a quick one', 100, [499, 501]],
    ['a slow one', 1200, [1199, 1201]],
    ['one without end', 9000, [1999, 2001]],
  ])('are held back by %s', async (_name, duration, moments) => {
    start(duration)
    expect(await blockedAt(...moments)).toEqual([true, false])
  })

  it('are free again after the user has refused to leave', async () => {
    start(800, true)
    expect(await blockedAt(799, 801)).toEqual([true, false])
  })

  it('are held back anew by the next change', async () => {
    start(100)
    await vi.advanceTimersByTimeAsync(300)
    start(100)
    // The second change starts at 300 and replaces the first block, so taps are held until 800,
    // not 500.
    expect(await blockedAt(499, 501)).toEqual([true, false])
    subscription.unsubscribe()
  })
})
