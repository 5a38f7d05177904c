/*
 * Runs `inTurn` on a clock that moves 1 ms with each beginning.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { inTurn } from './in-turn'

let now = 0

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  return () => {
    vi.useRealTimers()
    vi.restoreAllMocks()
  }
})

it('leaves the page time between the beginnings of many, and begins none that was ended', () => {
  const begun: number[] = []
  const ended: number[] = []
  const ends = Array.from({ length: 40 }, (_, index) =>
    inTurn(() => {
      now += 1
      begun.push(index)
      return () => ended.push(index)
    }),
  )
  // After eight beginnings the sum is 8, not yet above the limit; the ninth makes it 9, so the
  // tenth waits.
  expect(begun).toHaveLength(9)
  // Number 0 has begun and is ended; number 30 still waits and is dropped.
  ends[0]?.()
  ends[30]?.()
  vi.advanceTimersToNextTimer()
  expect(begun).toHaveLength(18)
  vi.runAllTimers()
  expect([begun.length, begun.includes(30), ended]).toEqual([39, false, [0]])
})
