import { isRecord } from '~/core-utilities/is-record'
import { FieldError } from '~/domain/validation/field-error'
import { type Answer, type AnswerEntry, isPlaceholder } from './answer'
import type { FieldOptions, FormField } from './form-field'

const isNumber = (value: unknown) => typeof value === 'number'
const isText = (value: unknown) => typeof value === 'string'
const isFilledList = (result: unknown) => Array.isArray(result) && result.length > 0

/** Whether the answer of an entry counts as none. */
export function isBlank(
  { type, result }: Answer,
  { isNumber: isNumeric, selectMany }: FieldOptions,
) {
  const value = isRecord<{ value?: unknown }>(result) ? result.value : undefined
  switch (type) {
    case 'text_short':
      return isNumeric ? !isNumber(value) : !isText(value) || value === ''
    case 'text_long':
      return !isText(value) || value === ''
    case 'scale':
    case 'duration':
      return !isNumber(value)
    case 'date':
      return !(value instanceof Date)
    case 'location':
      return !isRecord(result)
    case 'list':
      return selectMany ? !isFilledList(result) : !isRecord(result)
    default:
      return !isFilledList(result)
  }
}

/** What the checks look at, and what an error shows as refused. */
function valueUnderTest({ type, result }: Answer, { selectMany }: FieldOptions) {
  const asList = Array.isArray(result) ? result : null
  const asRecord = isRecord<{ value?: unknown }>(result) ? result : null
  switch (type) {
    case 'duration':
    case 'location':
      return asRecord
    case 'list':
      return selectMany ? asList : asRecord
    case 'file':
    case 'reference_link':
      return asList
    default: {
      if (!asRecord) return undefined
      const { value } = asRecord
      return value || value === 0 || value === '' ? value : null
    }
  }
}

type Rule = readonly [code: string, defaultCode: string]

const rule = (code: string, fallback: string): Rule => [
  `form.response.fields.${code}.message`,
  `default.${fallback}.message`,
]

const REQUIRED = rule('required', 'blank')
const IS_NUMBER = rule('text_short.isnumber', 'blank')
const RANGE = rule('text_long.range', 'invalid.range')
const MIN_LENGTH = rule('text_long.minlength', 'invalid.min')
const MAX_LENGTH = rule('text_long.maxlength', 'invalid.max')

/** A bound of 0 is none. */
function brokenLength(value: unknown, { minLength, maxLength }: FieldOptions) {
  if (!minLength && !maxLength) return null
  const fits =
    typeof value === 'string' &&
    value.length >= (minLength || 0) &&
    value.length <= (maxLength || Number.POSITIVE_INFINITY)
  if (fits) return null
  if (minLength && maxLength) return RANGE
  return minLength ? MIN_LENGTH : MAX_LENGTH
}

function brokenRule(answer: Answer, options: FieldOptions, value: unknown) {
  if (options.required && isBlank(answer, options)) return REQUIRED
  if (answer.type === 'text_short') return options.isNumber && !isNumber(value) ? IS_NUMBER : null
  return answer.type === 'text_long' ? brokenLength(value, options) : null
}

/** Adds what is wrong with one answer to the errors. */
export function validateFieldResult(
  entry: AnswerEntry,
  { options }: Pick<FormField, 'options'>,
  errors: FieldError[] = [],
) {
  if (isPlaceholder(entry)) return errors
  const rejectedValue = valueUnderTest(entry, options)
  const broken = brokenRule(entry, options, rejectedValue)
  if (broken) {
    const [code, defaultCode] = broken
    const values = { rejectedValue }
    errors.push(
      new FieldError({ field: entry.id, code, defaultCode, rejectedValue, arguments: values }),
    )
  }
  return errors
}
