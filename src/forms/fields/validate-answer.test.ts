/*
 * Checks which error, if any, an answer gets under the options of its field. The table covers
 * single answers by type, and the last test covers placeholders, the full shape of an error and
 * the collecting of errors in a list passed in.
 */
import { expect, it } from 'vitest'
import type { FieldType } from './field-type'
import type { FieldOptions } from './form-field'
import { validateFieldResult } from './validate-answer'

const REQUIRED = { required: true }
const item = { id: 1, label: 'One' }

// The last column is the middle part of the error code, or null where no error is expected. An
// empty text that is required yields only 'required', although it is also shorter than 5. With a
// maximum of 3, null is refused and '' passes, because only a string can fit a length.
it.each<[FieldType, FieldOptions, unknown, string | null]>([
  ['text_short', REQUIRED, { value: '' }, 'required'],
  ['text_short', { ...REQUIRED, isNumber: true }, { value: 0 }, null],
  ['text_short', { isNumber: true }, { value: null }, 'text_short.isnumber'],
  ['text_short', { isNumber: true }, { value: '5' }, 'text_short.isnumber'],
  ['text_long', { ...REQUIRED, minLength: 5 }, { value: '' }, 'required'],
  ['text_long', { minLength: 2, maxLength: 3 }, { value: 'abcd' }, 'text_long.range'],
  ['text_long', { minLength: 2, maxLength: 0 }, { value: 'a' }, 'text_long.minlength'],
  ['text_long', { minLength: 0, maxLength: 3 }, { value: null }, 'text_long.maxlength'],
  ['text_long', { minLength: 0, maxLength: 3 }, { value: '' }, null],
  ['date', REQUIRED, { value: new Date() }, null],
  ['date', REQUIRED, { value: 'soon' }, 'required'],
  ['duration', REQUIRED, { value: null, unit: 'hours' }, 'required'],
  ['scale', REQUIRED, { value: 0 }, null],
  ['list', REQUIRED, item, null],
  ['list', REQUIRED, null, 'required'],
  ['list', { ...REQUIRED, selectMany: true }, [], 'required'],
  ['location', REQUIRED, {}, null],
  ['file', REQUIRED, 'broken', 'required'],
])('%s with %j, answered by %j: %s', (type, options, result, code) => {
  const errors = validateFieldResult({ id: 'f', type, result }, { options })
  expect(errors.map((error) => error.code)).toEqual(
    code ? [`form.response.fields.${code}.message`] : [],
  )
})

it('asks nothing of a deleted question, and tells what it refused', () => {
  const errors = validateFieldResult({ id: 'f', legacy: true }, { options: REQUIRED })
  expect(errors).toEqual([])
  // The return value is ignored on purpose: the error must turn up in the array that was passed
  // in.
  validateFieldResult({ id: 'f', type: 'file', result: [] }, { options: REQUIRED }, errors)
  expect(errors).toEqual([
    {
      field: 'f',
      code: 'form.response.fields.required.message',
      defaultCode: 'default.blank.message',
      rejectedValue: [],
      arguments: { rejectedValue: [] },
    },
  ])
})
