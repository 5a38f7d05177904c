/*
 * Checks the connection service against a hand-made database and fake timers, to the millisecond.
 * Each call of on() adds an entry to `subscribers`; its tell() plays a value of the watched
 * location, and its cancel() ends the watch. Times count from start(): the watch begins after 1000
 * ms, and its start-up time runs out 2500 ms later, at 3500.
 */
import angular from 'angular'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { apiSilence$, outage$ } from '~/core-utilities/api-answers'
import { buildFirebaseConnectionService } from './connection'
import type { FirebaseUtil } from './firebase-util'

const subscribers: { tell(isConnected: boolean): void; cancel(): void }[] = []
const database = {
  firebaseRef: () => ({
    on: (_event: string, next: (snapshot: { val(): boolean }) => void, cancel: () => void) =>
      subscribers.push({ tell: (value) => next({ val: () => value }), cancel }),
  }),
} as unknown as FirebaseUtil

const start = () => {
  const { get } = angular.injector(['ng'])
  const log = { info: () => {}, warn: vi.fn() }
  const service = buildFirebaseConnectionService(database, log as never, get('$timeout'))
  service.init()
  return { service, log }
}

beforeEach(() => {
  vi.useFakeTimers()
  // The array is shared by the tests, which expect their own first watch at index 0.
  subscribers.length = 0
})
afterEach(() => vi.useRealTimers())

it('stays online through a slow start', () => {
  const { service } = start()
  const doubts = vi.fn()
  const doubting = apiSilence$.subscribe(doubts)
  vi.advanceTimersByTime(999)
  expect(subscribers).toHaveLength(0)
  vi.advanceTimersByTime(1)
  subscribers[0]?.tell(false)
  vi.advanceTimersByTime(1500)
  // At 2500 ms the start-up time is still running, so the false told at 1000 has not been passed
  // on.
  expect(service.online).toBe(true)
  subscribers[0]?.tell(true)
  vi.advanceTimersByTime(5000)
  // The connection has cancelled the start-up timer; otherwise it would have reported a loss at
  // 3500 ms.
  expect(service.online).toBe(true)
  expect(doubts).not.toHaveBeenCalled()
  subscribers[0]?.tell(false)
  expect(service.online).toBe(false)
  expect(doubts).toHaveBeenCalledOnce()
  doubting.unsubscribe()
})

it.each([true, false])('is offline after 3500 ms without a connection (told: %s)', (isTold) => {
  const { service } = start()
  vi.advanceTimersByTime(1000)
  if (isTold) subscribers[0]?.tell(false)
  // 1000 + 2499 = 3499 ms, the last moment at which the answer is still yes.
  vi.advanceTimersByTime(2499)
  expect(service.online).toBe(true)
  vi.advanceTimersByTime(1)
  expect(service.online).toBe(false)
  subscribers[0]?.tell(true)
  expect(service.online).toBe(true)
})

it.each<[string, number, () => void]>([
  ['does not come', 33_500, () => {}],
  ['cannot come', 3500, () => vi.stubGlobal('navigator', { onLine: false })],
  ['does not come on a dead line', 9000, () => setTimeout(() => outage$.next(), 9000)],
])(
  'tells members that the server is out of reach once a first connection %s',
  (_, end, prepare) => {
    prepare()
    const { service } = start()
    const tell = vi.fn()
    service.lost$.subscribe(tell)
    vi.advanceTimersByTime(end - 1)
    expect(tell).toHaveBeenLastCalledWith(false)
    vi.advanceTimersByTime(1)
    expect(tell).toHaveBeenLastCalledWith(true)
    subscribers[0]?.tell(true)
    expect(tell).toHaveBeenLastCalledWith(false)
    subscribers[0]?.tell(false)
    // The second loss is told without any wait, because a connection has been seen before it.
    expect(tell.mock.calls).toEqual([[false], [true], [false], [true]])
    vi.unstubAllGlobals()
  },
)

it('tells nobody of a loss while the app itself keeps the database waiting for the sign-in', () => {
  const { service } = start()
  const isLost = vi.fn()
  service.lost$.subscribe(isLost)
  vi.advanceTimersByTime(1000)
  subscribers[0]?.tell(true)
  // With this flag a lost connection counts as a late start instead of a loss, so lost$ stays at
  // false for the time being.
  Object.assign(database, { awaitsSignIn: true })
  subscribers[0]?.tell(false)
  expect(isLost).toHaveBeenLastCalledWith(false)
  subscribers[0]?.tell(true)
  // Also puts the shared database back for the tests that follow.
  Object.assign(database, { awaitsSignIn: false })
  subscribers[0]?.tell(false)
  expect(isLost).toHaveBeenLastCalledWith(true)
})

it('watches again when the database ends the watch', () => {
  const { service, log } = start()
  vi.advanceTimersByTime(1000)
  subscribers[0]?.tell(true)
  subscribers[0]?.cancel()
  expect(log.warn).toHaveBeenCalledOnce()
  vi.advanceTimersByTime(200)
  // The new watch is the second entry. Start-up ended with the first connection, so this false
  // counts immediately.
  subscribers[1]?.tell(false)
  expect(service.online).toBe(false)
})
