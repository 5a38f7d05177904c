/*
 * Tests one answer against the options of its field and appends at most one error for it to a
 * list. The type of the answer selects a check, which says whether the answer is blank, which part
 * of it to look at and, for texts, which further rule it breaks. Being blank matters only for
 * required fields, and then comes before the other rule. Results are treated as unknown
 * throughout, so a malformed one is judged like any other value.
 */
import { isRecord } from '~/core-utilities/is-record'
import { FieldError } from '~/domain/validation/field-error'
import { type Answer, type AnswerEntry, isPlaceholder } from './answer'
import type { FieldType } from './field-type'
import type { FieldOptions, FormField } from './form-field'

const isNumber = (value: unknown) => typeof value === 'number'
/**
 * A text of spaces alone counts as filled, as nothing is trimmed.
 */
const isFilledText = (value: unknown) => typeof value === 'string' && value !== ''
const isFilledList = (result: unknown) => Array.isArray(result) && result.length > 0

const getValue = (result: unknown) =>
  isRecord<{ value?: unknown }>(result) ? result.value : undefined

const pickList = (result: unknown) => (Array.isArray(result) ? result : null)
const pickRecord = (result: unknown) => (isRecord(result) ? result : null)
/**
 * Keeps 0 and '' as they are, since both can be real answers; other falsy values become null. A
 * result that is no record gives undefined.
 */
function pickValue(result: unknown) {
  if (!isRecord(result)) return undefined
  const value = getValue(result)
  return value || value === 0 || value === '' ? value : null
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
  // Must come first: without a bound even null passes, while below a value that is no string never
  // fits.
  if (!minLength && !maxLength) return null
  const fits =
    typeof value === 'string' &&
    value.length >= (minLength || 0) &&
    value.length <= (maxLength || Number.POSITIVE_INFINITY)
  if (fits) return null
  // With both bounds set the range is reported, whichever end was missed: 'abcd' with 2 to 3 gives
  // RANGE, while 'a' with 2 and 0 gives MIN_LENGTH.
  if (minLength && maxLength) return RANGE
  return minLength ? MIN_LENGTH : MAX_LENGTH
}

/** What is asked of the answers to one type of question. */
interface Check {
  /** Whether the answer counts as none. */
  isBlank(result: unknown, options: FieldOptions): boolean
  /** What `findBroken` looks at, and what an error shows as refused. */
  pick(result: unknown, options: FieldOptions): unknown
  findBroken?(picked: unknown, options: FieldOptions): Rule | null
}

/**
 * Also serves answers whose type isn't in the table, so these count as blank unless they hold a
 * filled array.
 */
const LINKS: Check = { isBlank: (result) => !isFilledList(result), pick: pickList }

const CHECKS: Record<FieldType, Check> = {
  text_short: {
    // Under `isNumber` the string '5' is blank and the number 0 is not.
    isBlank: (result, options) =>
      options.isNumber ? !isNumber(getValue(result)) : !isFilledText(getValue(result)),
    pick: pickValue,
    // Applies to optional fields too: an answer of null is refused wherever a number is asked for.
    findBroken: (value, options) => (options.isNumber && !isNumber(value) ? IS_NUMBER : null),
  },
  text_long: {
    isBlank: (result) => !isFilledText(getValue(result)),
    pick: pickValue,
    findBroken: brokenLength,
  },
  date: { isBlank: (result) => !(getValue(result) instanceof Date), pick: pickValue },
  duration: { isBlank: (result) => !isNumber(getValue(result)), pick: pickRecord },
  scale: { isBlank: (result) => !isNumber(getValue(result)), pick: pickValue },
  list: {
    // The option decides the expected shape, so a single item is blank where many may be chosen,
    // and an array is not unpacked.
    isBlank: (result, { selectMany }) => (selectMany ? !isFilledList(result) : !isRecord(result)),
    pick: (result, { selectMany }) => (selectMany ? pickList : pickRecord)(result),
  },
  location: { isBlank: (result) => !isRecord(result), pick: pickRecord },
  file: LINKS,
  reference_link: LINKS,
}

/** An answer may come from elsewhere, and name any type. */
const checkOf = ({ type }: Answer) => (Object.hasOwn(CHECKS, type) ? CHECKS[type] : LINKS)

/** Whether the answer of an entry counts as none. */
export const isBlank = (answer: Answer, options: FieldOptions) =>
  checkOf(answer).isBlank(answer.result, options)

/** Adds what is wrong with one answer to the errors. */
export function validateFieldResult(
  entry: AnswerEntry,
  { options }: Pick<FormField, 'options'>,
  errors: FieldError[] = [],
) {
  // A placeholder has no type or result to check, so a required field that was deleted raises
  // nothing.
  if (isPlaceholder(entry)) return errors
  const { pick, findBroken } = checkOf(entry)
  const rejectedValue = pick(entry.result, options)
  const isMissing = options.required && isBlank(entry, options)
  // A missing answer skips the type's own rule, which keeps one answer from being reported twice.
  const broken = isMissing ? REQUIRED : findBroken?.(rejectedValue, options)
  if (broken) {
    const [code, defaultCode] = broken
    const values = { rejectedValue }
    errors.push(
      new FieldError({ field: entry.id, code, defaultCode, rejectedValue, arguments: values }),
    )
  }
  // The same array that came in, so calls for several answers can share one; without it, each call
  // starts a new list.
  return errors
}
