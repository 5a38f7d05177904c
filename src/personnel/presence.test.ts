import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getPresenceState, observePresence, PRESENCE_STATE } from './presence'

const { LEGACY, OFFLINE, AWAY, ONLINE } = PRESENCE_STATE
const MINUTE = 60_000
const ago = (minutes: number) => Date.now() - minutes * MINUTE

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  [2, 1, ONLINE],
  [5, 1, AWAY],
  [10, 1, AWAY],
  [6, 6, OFFLINE],
  [null, 1, LEGACY],
  [0, null, LEGACY],
])('of a user who was active %s and seen %s minutes ago is %i', (active, seen, state) => {
  const at = (minutes: number | null) => (minutes === null ? null : new Date(ago(minutes)))
  expect(getPresenceState({ lastOnline: at(active), lastSeen: at(seen) })).toBe(state)
})

it('ends by itself when no report comes any more', () => {
  const states: number[] = []
  const person = { lastOnline: ago(4), lastSeen: ago(3) }
  const following = observePresence(person).subscribe((state) => states.push(state))
  vi.advanceTimersByTime(3 * MINUTE)
  following.unsubscribe()
  expect(states).toEqual([ONLINE, AWAY, OFFLINE, OFFLINE])
  expect(vi.getTimerCount()).toBe(0)
})
