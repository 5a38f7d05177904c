/*
 * Checks how the people list thins out its sync signals, using fake timers and a subject that
 * emits once a second.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { injector } from '~/domain/sync-notifiers'
import { reduxList } from './people-list'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('asks of many signs of presence once a minute, and of those behind a hidden page once it shows', () => {
  const value$ = new Subject<number>()
  injector({ get: () => ({ firebaseRef: () => ({ observe: () => value$ }) }) } as never)
  const show = (state: DocumentVisibilityState) => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  const asked = vi.fn()
  reduxList.options.syncNotifier('o1', {} as never, {} as never, () => {}).subscribe(asked)
  const pass = (seconds: number) => {
    for (let second = 0; second < seconds; second += 1) {
      value$.next(second)
      vi.advanceTimersByTime(1000)
    }
    return asked.mock.calls.length
  }
  // The first sign passes at once and the rest of the 50 seconds is held back; the next 50 cross
  // the one-minute mark, which lets a second one through.
  expect(pass(50)).toBe(1)
  expect(pass(50)).toBe(2)
  show('hidden')
  expect(pass(300)).toBe(2)
  show('visible')
  // Five hidden minutes add a single request when the page shows, not one for each minute.
  expect(asked).toHaveBeenCalledTimes(3)
})
