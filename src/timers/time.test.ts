/*
 * Pins down how timer intervals are merged and summed, and how elapsed milliseconds are written
 * out in the different formats.
 */
import { expect, it } from 'vitest'
import {
  describeElapsedTime,
  formatClock,
  formatDuration,
  getLargestUnits,
  HOUR,
  MINUTE,
} from './elapsed'
import { type Interval, mergeIntervals, summarize } from './intervals'

/**
 * A shorthand for the tables below; a missing end means that the interval is still open.
 */
type Span = [start: number, end?: number, id?: string]
const toIntervals = (spans: Span[]) =>
  spans.map(([start, end, id]): Interval => ({ start, end, id }))

// Each row holds both lists and the expected result. Overlapping spans join from the earliest
// start to the latest end: 0 to 10 with 5 to 20 gives 0 to 20. A known end beats an open one, and
// a known id fills a missing one. The last row shows that overlaps within a single list stay
// apart.
it.each<[Span[], Span[], Span[]]>([
  [[[0, 10, 'a']], [[5, 20, 'b']], [[0, 20, 'a']]],
  [
    [[0, 10]],
    [[20, 30]],
    [
      [0, 10],
      [20, 30],
    ],
  ],
  [[[0]], [[5, 8, 'x']], [[0, 8, 'x']]],
  [[[0, undefined, 'a']], [[5, 8]], [[0, 8, 'a']]],
  // As JSON may write what is missing.
  [[[0, null as never, 'a']], [[5, 8]], [[0, 8, 'a']]],
  [[[0, 10, 'a']], [[0, undefined, 'b']], [[0, 10, 'b']]],
  [[[0, 10, 'a']], [[0, 10, 'a']], [[0, 10, 'a']]],
  [[[0, 10], [20]], [[0, undefined, 'a']], [[0, 10, 'a'], [20]]],
  [
    [],
    [
      [5, 8],
      [6, 7],
    ],
    [
      [5, 8],
      [6, 7],
    ],
  ],
])('joins %j with %j', (a, b, expected) => {
  expect(mergeIntervals(toIntervals(a), toIntervals(b))).toEqual(toIntervals(expected))
})

// The open interval from 20 adds nothing to the total of 10; it only sets startedAt.
it('sums up what is over, and tells since when the timer runs', () => {
  const intervals = toIntervals([[0, 10], [20]])
  expect(summarize(intervals)).toEqual({ totalTime: 10, startedAt: 20, endedAt: null })
})

// The counter shows the two largest units, the title all of them from the largest down. Parts are
// cut off, not rounded: one millisecond short of an hour is still 59 minutes.
it.each([
  [HOUR - 1, '0H 59M', '59 minutes, 59 seconds'],
  [2 * HOUR, '2H 0M', '2 hours, 0 minutes, 0 seconds'],
  [24 * HOUR, '1D 0H', '1 days, 0 hours, 0 minutes, 0 seconds'],
])('counts %d ms as %s: %s', (time, counter, title) => {
  const units = getLargestUnits(time).map((unit) => unit.join(''))
  expect([units.join(' '), describeElapsedTime(time)]).toEqual([counter, title])
})

// The clock goes down to seconds, the duration stops at minutes, so 01:00 is a minute in one and
// an hour in the other. The last row is 1 day, 2 hours, 5 minutes and 7.999 seconds, and the clock
// drops the fraction.
it.each([
  [59_999, '00:59', '< 1 min'],
  [MINUTE, '01:00', '00:01'],
  [HOUR - 1, '59:59', '00:59'],
  [HOUR, '1:00:00', '01:00'],
  [26 * HOUR + 5 * MINUTE + 7999, '1:02:05:07', '1:02:05'],
])('writes %d ms as %s and %s', (time, clock, duration) => {
  expect([formatClock(time), formatDuration(time)]).toEqual([clock, duration])
})
