/*
 * Checks which rows are drawn for four stretches of a list.
 */
import { expect, it } from 'vitest'
import { getRowRange, getRowTops } from './row-range'

const tops = getRowTops(Array(100).fill(50), 100)

// In the middle, 2000 to 2500 covers rows 40 to 49, widened to groups of 12: 36 to 60.
it.each([
  ['the first screen', -400, 1200, { from: 0, to: 24, above: 0, below: 3800 }],
  ['the middle', 2000, 2500, { from: 36, to: 60, above: 1800, below: 2000 }],
  ['the end', 4500, 9000, { from: 84, to: 100, above: 4200, below: 0 }],
  ['beyond the end', 7000, 9000, { from: 96, to: 100, above: 4800, below: 0 }],
])('finds the rows of %s', (_place, start, end, range) => {
  expect(getRowRange(tops, start, end)).toEqual(range)
})
