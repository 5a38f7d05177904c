/*
 * Checks with plain numbers how a span of pixels becomes a range of rows, and how such ranges
 * widen to whole groups of 12 and merge.
 */
import { expect, it } from 'vitest'
import { getRowRange, getRowTops, joinGroups } from './row-range'

const tops = getRowTops(Array(100).fill(50))

it.each([
  ['the first screen', -400, 1200, [0, 24]],
  ['the middle', 2000, 2500, [36, 60]],
  ['the end', 4500, 9000, [84, 100]],
  ['beyond the end', 7000, 9000, [96, 100]],
])('finds the rows of %s', (_place, start, end, range) => {
  // From 2000 to 2500 the rows of 50 give [40, 50], which widens to [36, 60].
  expect(joinGroups([getRowRange(tops, start, end)], 100)).toEqual([range])
})

it.each([
  [
    'in their order',
    [
      [50, 70],
      [3, 4],
    ],
    100,
    [
      [0, 12],
      [48, 72],
    ],
  ],
  [
    'as one where they meet',
    [
      [13, 30],
      [5, 6],
      [20, 25],
    ],
    100,
    [[0, 36]],
  ],
  ['with the last rows when fewer are left', [[72, 108]], 62, [[60, 62]]],
  ['from the first row on when there are few', [[-16, 20]], 20, [[0, 20]]],
] as const)('gives whole groups %s', (_how, ranges, count, groups) => {
  // A range past the end falls back to the last row: of 62 that is row 61, whose group begins at
  // 60.
  expect(joinGroups(ranges, count)).toEqual(groups)
})
