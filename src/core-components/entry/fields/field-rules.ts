import { dequal } from 'dequal'
import { cutText } from './cut-text'
import {
  type Constraints,
  type FieldError,
  type FieldValue,
  INPUT_TYPES,
  type InputType,
  type OwnerCheck,
} from './field-types'
import { applyNumericConstraint } from './parsers'

const BLANK = { code: 'default.blank.message' }

export function getTextError(value: FieldValue, constraints?: Constraints): FieldError {
  if (!constraints) return null
  const { nullable, min, max } = constraints
  const length = typeof value === 'string' ? value.length : 0
  if (!nullable && !(typeof value === 'string' && value.trim())) return BLANK
  if (typeof min === 'number' && length < min)
    return { code: 'default.invalid.min.string.message', params: { min } }
  if (typeof max === 'number' && length > max)
    return { code: 'default.invalid.max.string.message', params: { max } }
  return null
}

export function getNumberError(value: FieldValue, constraints?: Constraints): FieldError {
  if (!constraints) return null
  const { nullable, min, max, axis } = constraints
  if (axis && Number.isNaN(value)) return { code: `default.invalid.${axis}.message` }
  if (typeof value !== 'number' || Number.isNaN(value)) return nullable ? null : BLANK
  if (typeof min === 'number' && value < min)
    return { code: 'default.invalid.min.message', params: { min } }
  if (typeof max === 'number' && value > max)
    return { code: 'default.invalid.max.message', params: { max } }
  return null
}

interface Checked {
  type?: InputType
  value?: FieldValue
  constraints?: Constraints
  onValidate?: OwnerCheck
}

/** What the rules of its type say about a value. */
export function getError({ type, constraints }: Checked, value: FieldValue): FieldError {
  if (type === INPUT_TYPES.checkbox) return null
  return type === INPUT_TYPES.number
    ? getNumberError(value, constraints)
    : getTextError(value, constraints)
}

/**
 * What overruns a limit is brought back into it. A text that is too long already is not cut: it can be
 * shortened, and grows no further.
 */
export function limit({ constraints }: Checked, value: FieldValue, held: FieldValue): FieldValue {
  if (typeof value === 'number') return applyNumericConstraint(value, constraints)
  const max = constraints?.max
  if (typeof value !== 'string' || typeof max !== 'number') return value
  if (typeof held !== 'string' || held.length <= max) return cutText(value, max)
  return value.length > held.length ? held : value
}

const ask = ({ type, value, onValidate }: Checked, next: FieldValue) =>
  type === INPUT_TYPES.checkbox ? null : onValidate?.({ prev: value, next })

/** What is wrong with a value that stands in the field. */
export function check(field: Checked, value: FieldValue): FieldError {
  const answer = ask(field, value)
  if (answer) return answer.error
  return Object.is(limit(field, value, value), value) ? getError(field, value) : null
}

/** What becomes of an entered value; nothing when the field keeps the one that it holds. */
export function accept(field: Checked, next: FieldValue, held: FieldValue) {
  const answer = ask(field, next)
  if (answer) return answer
  const value = limit(field, next, held)
  const error = getError(field, value)
  // A required number can be overwritten, but not emptied.
  return error === BLANK && field.type === INPUT_TYPES.number ? null : { value, error }
}

/** The same message with the same parameters is the same error, in however many records it comes. */
export const isSameError = (a: FieldError, b: FieldError) => (a || b ? dequal(a, b) : true)
