import { toNoon } from '~/core-utilities/dates/days'
import type { Answer, AnswerEntry, Placeholder, Results } from './answer'
import type { FieldType } from './field-type'
import type { FieldOptions, FormField } from './form-field'

type Defaults = {
  [Type in FieldType]: (options: FieldOptions, preexisting: boolean) => Results[Type]
}

/** To the minute, as people answer; where only the day is asked for, as days are kept. */
function now({ includeDate, includeTime }: FieldOptions) {
  const date = new Date()
  date.setSeconds(0, 0)
  return includeDate && !includeTime ? toNoon(date) : date
}

const text = () => ({ value: null })
const none = () => []

const DEFAULTS: Defaults = {
  text_short: text,
  text_long: text,
  // What was not asked when a response was given has no date of its own.
  date: (options, preexisting) => ({ value: preexisting ? null : now(options) }),
  duration: ({ defaultUnit = 'hours' }) => ({ value: 1, unit: defaultUnit }),
  scale: ({ startNumber, endNumber, range }) => ({
    value: startNumber || 0,
    ...(range && { high: endNumber || 0 }),
  }),
  list: ({ selectMany }) => (selectMany ? [] : null),
  location: () => null,
  file: none,
  reference_link: none,
}

/** The answer that a field starts with, in a new response or in one from before the field. */
export const defaultResult = ({ type, options }: FormField, preexisting = false): unknown =>
  DEFAULTS[type]?.(options ?? {}, preexisting)

const newPlaceholder = ({ id }: FormField): Placeholder => ({ id, legacy: true })

export const newAnswer = (field: FormField, preexisting = false): Answer => ({
  id: field.id,
  type: field.type,
  result: defaultResult(field, preexisting),
})

/** A deleted field can have a placeholder in place of an answer. */
export const createFromFormField = (
  field: FormField,
  canBePlaceholder = false,
  preexisting = false,
): AnswerEntry =>
  field.legacy && canBePlaceholder ? newPlaceholder(field) : newAnswer(field, preexisting)
