/*
 * Checks that places counted among the cards are carried over to a list that also holds deleted
 * questions.
 */
import { expect, it } from 'vitest'
import type { FormField } from '~/forms/fields/form-field'
import { moveField } from './field-order'

/** A small letter is a deleted question, which has no card. */
const fieldsOf = (names: string) =>
  [...names].map((id) => ({ id, legacy: id === id.toLowerCase() })) as FormField[]

// In the first row card 1 is B, at index 2 of the whole list: A is taken out and put in at 2,
// behind B.
it.each([
  ['AxBC', 0, 1, 'xBAC'],
  ['AxBC', 2, 0, 'CAxB'],
  ['AxBC', 0, 9, 'xBCA'],
  ['ABx', 0, 1, 'BAx'],
  ['AxB', 1, 1, 'AxB'],
  ['AxB', 5, 0, 'AxB'],
])('of %s, the card at %d dropped at %d gives %s', (names, from, to, expected) => {
  const fields = fieldsOf(names)
  moveField(fields, from, to)
  expect(fields.map(({ id }) => id).join('')).toBe(expected)
})
