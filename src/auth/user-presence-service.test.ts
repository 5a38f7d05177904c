/*
 * Follows one presence service through a faked clock and page visibility, and counts the reports
 * it posts. The steps build on each other, as the running timer and what the last report said
 * carry over.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { GlobalEvents } from '~/core-utilities/misc'
import { buildEventBus } from '~/core-utilities/misc/event-bus'
import { UserPresenceService } from './user-presence-service'

const INTERVAL = 285_000

const requestWithAuth = vi.fn()
const EventBus = buildEventBus(() => {})
const FirebaseUtil = { doubtConnection: vi.fn() }

const reports = () => requestWithAuth.mock.calls.map(([, { body }]) => JSON.parse(body).isActive)

function show(isShown: boolean) {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(!isShown)
  document.dispatchEvent(new Event('visibilitychange'))
}

beforeEach(() => {
  vi.useFakeTimers()
  requestWithAuth.mockReset().mockResolvedValue({})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('reports from the sign-in on, at once when the page comes back to view, and never twice', async () => {
  const fetchUtils = { requestWithAuth }
  new UserPresenceService({ EventBus, fetchUtils, FirebaseUtil } as never).init()
  show(false)
  show(true)
  // Until a first report the service takes itself as active, so coming back to view before the
  // sign-in sends nothing.
  expect(reports()).toEqual([])

  show(false)
  EventBus.broadcast(GlobalEvents.UserAvailable)
  expect(requestWithAuth.mock.calls).toMatchObject([
    [expect.stringMatching(/\/api\/users\/presence$/), { method: 'POST' }],
  ])
  vi.advanceTimersByTime(10_000)
  show(true)
  expect(reports()).toEqual([false, true])
  // Hidden for a moment only.
  show(false)
  show(true)
  // Coming back to view restarted the timer, so a full INTERVAL has to pass; the one from the
  // sign-in would have fired 10 s earlier.
  vi.advanceTimersByTime(INTERVAL - 1)
  expect(reports()).toHaveLength(2)
  vi.advanceTimersByTime(1)
  expect(reports()).toHaveLength(3)

  // The token was refreshed, and once the network was gone.
  const complain = vi.spyOn(console, 'warn').mockImplementation(() => {})
  requestWithAuth.mockRejectedValueOnce(new Error('offline'))
  for (let count = 0; count < 3; count += 1) EventBus.broadcast(GlobalEvents.UserAvailable)
  await vi.advanceTimersByTimeAsync(2 * INTERVAL)
  // Three from before, one at once for each broadcast, and two from the timer: each start clears
  // the previous timer, or three of them would add six.
  expect(reports()).toHaveLength(3 + 3 + 2)
  expect(complain).toHaveBeenCalledOnce()
  expect(FirebaseUtil.doubtConnection).toHaveBeenCalledTimes(reports().length)
})
