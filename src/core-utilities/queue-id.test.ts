/*
 * Checks that ids made within the same millisecond still differ and sort, as each takes a time
 * later than the one before.
 */
import { expect, it, vi } from 'vitest'
import { buildQueueIdGenerator } from './queue-id'

it('ids of queued records are unique and sort by the time of their making', () => {
  vi.useFakeTimers()
  const newId = buildQueueIdGenerator('@@timers')
  const ids = Array.from({ length: 200 }, (_, index) => {
    if (index % 100 === 0) vi.advanceTimersByTime(1)
    return newId()
  })
  vi.useRealTimers()
  expect(ids[0]).toMatch(/^@@timers-[-\w]{20}$/)
  expect(new Set(ids).size).toBe(200)
  expect(ids.toSorted()).toEqual(ids)
})
