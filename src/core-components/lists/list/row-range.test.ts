import { expect, it } from 'vitest'
import { getRowRange, getRowTops, limitRange } from './row-range'

const tops = getRowTops(Array(100).fill(50))

it.each([
  ['the first screen', -400, 1200, [0, 24]],
  ['the middle', 2000, 2500, [36, 60]],
  ['the end', 4500, 9000, [84, 100]],
  ['beyond the end', 7000, 9000, [96, 100]],
])('finds the rows of %s', (_place, start, end, range) => {
  expect(getRowRange(tops, start, end)).toEqual(range)
})

it.each([
  [100, [72, 100]],
  [80, [72, 80]],
  [62, [60, 62]],
])('keeps rows on the screen when %i are left', (count, range) => {
  expect(limitRange([72, 108], count)).toEqual(range)
})
