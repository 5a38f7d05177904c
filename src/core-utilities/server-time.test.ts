/*
 * Checks how the reckoned server time holds when the device's clock jumps, the app restarts or
 * answers vary. The device starts three hours ahead of the server, and `moveClock` shifts only the
 * clock that can be set.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { isPhoneBuild } from './build-target'

vi.mock('./build-target', async (load) => ({ ...(await load<object>()), isPhoneBuild: vi.fn() }))

const HOUR = 3_600_000
const NOON = Date.UTC(2026, 4, 1, 12)

/** What is left of the app's time once a page begins anew. */
const startApp = () => {
  // The difference lives in the module, so only a fresh import has to read it from storage.
  vi.resetModules()
  return import('./server-time')
}

const show = (visibilityState: 'hidden' | 'visible') => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibilityState)
  document.dispatchEvent(new Event('visibilitychange'))
}

/** Sets the clock that can be set; the other one goes on. */
const moveClock = (hours: number) => vi.setSystemTime(Date.now() + hours * HOUR)

beforeEach(() => {
  localStorage.clear()
  show('visible')
  vi.useFakeTimers({ now: NOON + 3 * HOUR })
})
afterEach(() => vi.useRealTimers())

// A jump counts as a set clock when it goes back, or on a phone in view; otherwise the time is
// taken to have passed, hence `later: 2`.
it.each([
  { clock: 'set back in a browser', isPhone: false, hours: -3, later: 0 },
  { clock: 'set forward on a phone in use', isPhone: true, hours: 2, later: 0 },
  { clock: 'set forward in a browser, perhaps', isPhone: false, hours: 2, later: 2 },
  { clock: 'ahead as the phone has slept', isPhone: true, hours: 2, later: 2, sleeps: true },
])('goes on when the clock is $clock', async ({ isPhone, hours, later, sleeps }) => {
  vi.mocked(isPhoneBuild).mockReturnValue(isPhone)
  const { learnServerTime, serverNow, watchClock } = await startApp()
  learnServerTime(NOON)
  const askServer = vi.fn()
  const watch = watchClock(askServer)
  if (sleeps) show('hidden')
  moveClock(hours)
  if (sleeps) show('visible')
  expect(serverNow()).toBe(NOON + later * HOUR)
  // Two ticks, but one question: the first clears the doubt.
  vi.advanceTimersByTime(2000)
  expect(askServer).toHaveBeenCalledOnce()
  watch.unsubscribe()
})

it('asks the server about a phone that has slept before its page heard of it', async () => {
  vi.mocked(isPhoneBuild).mockReturnValue(true)
  const { learnServerTime, serverNow, watchClock } = await startApp()
  learnServerTime(NOON)
  const watch = watchClock(() => learnServerTime(NOON + HOUR))
  moveClock(1)
  // The page still counts as in view, so the hour is first taken for a set clock and the lead
  // grows from 3 to 4 hours. Coming back into view asks the server, whose answer restores 3.
  show('hidden')
  show('visible')
  expect(serverNow()).toBe(NOON + HOUR)
  watch.unsubscribe()
})

it('is known at the next start, to which no answer has come yet', async () => {
  const { learnServerTime } = await startApp()
  learnServerTime(NOON)
  const { serverNow, toServerTime } = await startApp()
  expect(serverNow()).toBe(NOON)
  expect(toServerTime(Date.now() - HOUR)).toBe(NOON - HOUR)
})

it('does not tremble with the speed of the answers', async () => {
  const { learnServerTime, serverNow } = await startApp()
  learnServerTime(NOON)
  // 900 ms is below `INEXACT`, so the first answer stands.
  learnServerTime(NOON - 900)
  expect(serverNow()).toBe(NOON)
})
