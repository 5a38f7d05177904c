/*
 * Checks the path of an answer from its stored entry to what a question shows, and back into a
 * response. Tables of cases cover reading, comparing and scales; one longer case covers saving.
 */
import { describe, expect, it } from 'vitest'
import type { AnswerEntry } from '~/forms/fields/answer'
import type { FieldType } from '~/forms/fields/field-type'
import type { FieldOptions, FormField } from '~/forms/fields/form-field'
import { getResponseValue, serializeModel } from './answer-values'
import { getScaleValue } from './describe-answer'
import { valueIsEqual } from './value-equality'

/**
 * The id defaults to the type, as it does in `answer`, so a question and its answer match without
 * further setup.
 */
const field = (type: FieldType, options: FieldOptions = {}, id: string = type): FormField => ({
  id,
  title: id,
  description: '',
  type,
  options,
})
const answer = (type: FieldType, result: unknown): AnswerEntry => ({ id: type, type, result })

it.each([
  ['text_short', {}, { value: 'N3-07' }, 'N3-07'],
  ['text_short', {}, { value: 7 }, '7'],
  ['text_short', {}, null, ''],
  ['text_short', { isNumber: true }, { value: 7 }, 7],
  ['text_short', { isNumber: true }, { value: 'seven' }, null],
  ['text_long', {}, { value: null }, ''],
  ['duration', {}, { value: 5, unit: 'days' }, { value: 5, unit: 'days' }],
  ['list', {}, null, null],
] as const)('a %s with %o shows %o as %o', (type, options, result, shown) => {
  // A stored 7 becomes "7" where text is asked, and "seven" becomes null where a number is. A null
  // result of a list stays null, unlike an answer never given, which shows as an empty object.
  expect(getResponseValue(field(type, options), answer(type, result))).toEqual(shown)
})

it('saves what was changed and leaves the other answers as they are', () => {
  const fields = [field('text_short'), field('location'), field('date'), field('text_long')]
  const place = answer('location', { latitude: 54 })
  const model = {
    id: 'r',
    responses: [answer('text_short', { value: 'a' }), place, null, null, answer('file', [])],
  }
  const changes = new Map<string, unknown>([
    ['text_short', ''],
    ['date', { value: 5 }],
  ])
  // Four questions meet five answers. The emptied text is stored as null, the date had no entry
  // and so gets a result without id or type, and the file answer goes, because the result has one
  // place per question.
  expect(serializeModel(fields, changes, model)).toEqual({
    id: 'r',
    responses: [answer('text_short', { value: null }), place, { result: { value: 5 } }, null],
  })
})

describe('two answers are the same', () => {
  const [one, two] = [
    { id: 1, label: 'Loose' },
    { id: 2, label: 'Rust' },
  ]
  // A choice is compared by what it says, so `added` makes no difference and another label does.
  // For a single choice `{}` equals null, but for several choices undefined differs from an empty
  // list.
  it.each([
    ['list', {}, one, { ...one, added: true }, true],
    ['list', {}, one, { ...one, label: 'Very loose' }, false],
    ['list', {}, {}, null, true],
    ['list', { selectMany: true }, [one, two], [one, two], true],
    ['list', { selectMany: true }, [one, two], [one], false],
    ['list', { selectMany: true }, undefined, [], false],
    ['scale', {}, { value: 1 }, { value: 1 }, true],
    ['date', {}, { value: 1 }, { value: null }, false],
    ['text_long', {}, 'a', 'a ', false],
  ] as const)('%s %o: %o and %o: %s', (type, options, a, b, isSame) => {
    expect(valueIsEqual(field(type, options as FieldOptions), a, b)).toBe(isSame)
  })
})

// 0 is a point on the scale and must not read as missing.
it.each([
  [undefined, null],
  [{}, null],
  [{ value: 0 }, '0'],
  [{ value: 20, high: 60 }, '20…60'],
])('a scale with %o reads %o', (result, text) => {
  expect(getScaleValue(result)).toBe(text)
})
