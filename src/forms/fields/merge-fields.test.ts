/*
 * Checks how the answers of a response are carried over when the questions of its form change. The
 * table edits one field between versions v1 and v2 and compares the converted result, while the
 * other tests combine several fields to look at pairing, changed types, placeholders and missing
 * versions. Small builders make the definitions that go into `mergeFields`, and expectations are
 * read from the `response` of the merged questions.
 */
import { describe, expect, it } from 'vitest'
import type { AnswerEntry } from './answer'
import { generateOptions } from './field-options'
import type { FieldType } from './field-type'
import type { FieldOptions, FormField, FormVersion } from './form-field'
import { mergeFields } from './merge-fields'

/**
 * The version string is made from the type and the options passed in, so two fields built alike
 * count as unchanged and their answer is copied without conversion. That is why some list rows
 * below add `required: true`: it changes the version, and so forces a conversion, while the items
 * stay the same. `more` comes last and leaves the version alone.
 */
const field = (type: FieldType, options: FieldOptions = {}, more: Partial<FormField> = {}) => ({
  id: 'f',
  title: 'Question',
  description: '',
  type,
  version: JSON.stringify([type, options]),
  options: { ...generateOptions(type), ...options },
  ...more,
})

const version = (id: string, ...fields: FormField[]): FormVersion => ({ id, fields })

const items = [
  { id: 1, label: 'One' },
  { id: 2, label: 'Two, today' },
]
/**
 * ONE and TWO share their ids with offered items but carry other labels, so an expected value
 * shows whether the answer's own item was kept or the offered one took its place. No item with the
 * id of GONE is offered.
 */
const [ONE, TWO, GONE] = [
  { id: 1, label: 'One, once' },
  { id: 2, label: 'Two' },
  { id: 3, label: 'Three' },
]
const [SINGLE, MANY] = [{ items }, { items, selectMany: true }]

describe('an answer to an edited question', () => {
  // The columns are the type, the options when the answer was given (null where that version is
  // lost), the stored result, the new options and the expected result. ' -1.5e1x' becomes -15, as
  // parsing skips the space and stops at the x. The 500 stays above the new end of 9, since
  // conversion doesn't clamp. From [GONE, ONE] the offered item is taken, because two were chosen;
  // [ONE] alone keeps its old label.
  it.each<[FieldType, FieldOptions | null, unknown, FieldOptions, unknown]>([
    ['text_short', {}, { value: '12 bolts' }, { isNumber: true }, { value: 12 }],
    ['text_short', {}, { value: 'none' }, { isNumber: true }, { value: null }],
    ['text_short', {}, { value: null }, { isNumber: true }, { value: null }],
    ['text_short', { isNumber: true }, { value: 5 }, {}, { value: 5 }],
    ['text_short', null, { value: ' -1.5e1x' }, { isNumber: true }, { value: -15 }],
    ['text_short', null, { value: 'Red' }, {}, { value: 'Red' }],
    ['text_long', {}, null, { minLength: 3 }, { value: null }],
    ['scale', {}, { value: 500 }, { range: true, endNumber: 9 }, { value: 500, high: 9 }],
    ['scale', { range: true }, { value: 5, high: 7 }, {}, { value: 5 }],
    ['scale', null, { value: 5, high: 7 }, { range: true }, { value: 5, high: 7 }],
    ['list', SINGLE, ONE, { items, required: true }, ONE],
    ['list', SINGLE, GONE, { items, required: true }, null],
    ['list', MANY, [TWO, GONE, ONE], { ...MANY, required: true }, [items[1], items[0]]],
    ['list', SINGLE, TWO, MANY, [TWO]],
    ['list', SINGLE, GONE, MANY, []],
    ['list', MANY, [ONE], SINGLE, ONE],
    ['list', MANY, [GONE, ONE], SINGLE, items[0]],
    ['list', MANY, [], SINGLE, null],
    ['list', null, ONE, SINGLE, ONE],
    ['list', null, [TWO], MANY, [items[1]]],
  ])('%s: from %j, %j becomes by %j: %j', (type, old, result, options, expected) => {
    const own = old && version('v1', field(type, old))
    const answers: AnswerEntry[] = [{ id: 'f', type, result }]
    // A snapshot for the last expectation: merging must not write into the answers that it is
    // given.
    const given = structuredClone(answers)
    const merged = mergeFields(answers, own, version('v2', field(type, options)))
    expect(merged?.formVersion).toBe('v2')
    expect(merged?.[0]?.response).toEqual({ id: 'f', type, result: expected })
    expect(answers).toEqual(given)
  })

  // The id matches but the type doesn't, so a new answer is made. It counts as preexisting, which
  // makes the date null instead of the current time.
  it('of another type is dropped', () => {
    const answers: AnswerEntry[] = [{ id: 'f', type: 'text_short', result: { value: '5' } }]
    const now = version('v2', field('date'))
    const merged = mergeFields(answers, version('v1', field('text_short')), now)
    expect(merged?.[0]?.response).toEqual({ id: 'f', type: 'date', result: { value: null } })
  })
})

describe('a response', () => {
  const [a, b, c] = ['a', 'b', 'c'].map((id) => field('text_short', {}, { id })) as [
    FormField,
    FormField,
    FormField,
  ]
  const answer = (id: string, value: string): AnswerEntry => ({
    id,
    type: 'text_short',
    result: { value },
  })

  it('to the current version is paired by place, whatever the ids say', () => {
    const own = version('v1', a, b, c)
    // The id 'x' belongs to no question; the answer still lands on `a` because it is first. A null
    // entry and a list that ends early both leave a question without a response.
    const answers = [answer('x', '1'), null]
    const merged = mergeFields(answers, own, own)
    expect(merged?.map(({ id, response }) => [id, response])).toEqual([
      ['a', answer('x', '1')],
      ['b', undefined],
      ['c', undefined],
    ])
    // Without a current version the response's own one is used, with the same pairing by place.
    expect(mergeFields(answers, own, null)).toEqual(merged)
    expect(mergeFields(answers, null, null)).toBeNull()
  })

  it('to an older one keeps what was not edited, and answers to deleted questions', () => {
    const old = version('v1', a, b)
    // `a` gets another type but keeps its version string, so its answer is copied as it was. `d`
    // is deleted and was never answered, which gives a placeholder, while `c` gets an empty
    // answer.
    const deleted = { ...b, legacy: true }
    const next = version('v2', c, { ...a, type: 'date' as const }, deleted, {
      ...field('date', {}, { id: 'd' }),
      legacy: true,
    })
    const merged = mergeFields([answer('a', '1'), null, answer('b', '2')], old, next)
    expect(merged?.map(({ response }) => response)).toEqual([
      { id: 'c', type: 'text_short', result: { value: null } },
      answer('a', '1'),
      answer('b', '2'),
      { id: 'd', legacy: true },
    ])
  })
})
