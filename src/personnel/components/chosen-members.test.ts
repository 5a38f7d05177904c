/*
 * Checks the limits: 520 px would fit four, but three slots are the most.
 */
import { expect, it } from 'vitest'
import { countShown } from './chosen-members'

it.each([
  [3, 520, 3],
  [5, 520, 2],
  [3, 300, 1],
  [2, 0, 2],
  [0, 520, 0],
])('of %i members in %i px %i show', (length, width, shown) => {
  expect(countShown(length, width)).toBe(shown)
})
