/*
 * Turns the value of an answer into the text that is read. `describeAnswer` starts from a stored
 * entry, takes its value with `getResponseValue` and passes it to `describeValue`, which picks a
 * function by field type. The helpers are exported too, so that editors can share their reading of
 * a result.
 */
import { formatAs, getShownDate, isMoment } from '~/core-utilities/dates'
import type { AnswerEntry, DateResult, DurationResult, ScaleResult } from '~/forms/fields/answer'
import type { ForOffered } from '~/forms/fields/field-type'
import type { FieldOptions, FormField, ListItem } from '~/forms/fields/form-field'
import { asResult, getResponseValue } from './answer-values'
import type { FieldViewProps } from './field-props'

export const getMoment = ({ field, value }: FieldViewProps) => {
  const { value: moment } = asResult<DateResult>(value)
  return isMoment(moment)
    ? getShownDate(new Date(moment).getTime(), field.options.includeTime)
    : null
}

/**
 * With both parts asked, null reads "--/--/-- --:--". With neither, the text is empty.
 */
export const describeMoment = (moment: number | null, { includeDate, includeTime }: FieldOptions) =>
  [
    includeDate && (moment === null ? '--/--/--' : formatAs.answerDay(moment)),
    includeTime && (moment === null ? '--:--' : formatAs.answerTime(moment)),
  ]
    .filter(Boolean)
    .join(' ')

/** An answer that was never given has the unit that its question proposes. */
export function getDuration({ field, value }: FieldViewProps) {
  // `{ value: 5 }` on a question that proposes days gives 5 days; without a proposal it gives 5
  // hours.
  const { unit, ...held } = asResult<DurationResult>(value)
  return { ...held, unit: unit ?? field.options.defaultUnit ?? 'hours' }
}

/** A number, or the two ends of a range. */
export function getScaleValue(result: unknown) {
  // 20 with a `high` of 60 reads "20…60". The check is for null and undefined, so 0 still reads
  // "0".
  const { value, high } = asResult<ScaleResult>(result)
  if (value === undefined || value === null) return null
  return typeof high === 'number' ? `${value}…${high}` : `${value}`
}

export const asChosen = (value: unknown): ListItem[] => (Array.isArray(value) ? value : [])

/** An emptied number is stored as 0, and reads as none. */
const describeText = ({ value }: FieldViewProps) => (value ? String(value) : null)

/**
 * Types without an entry here read as null, as do empty texts such as a list with nothing chosen:
 * `describeValue` turns both into null. A date without a moment still gives its dashes.
 */
const DESCRIPTIONS: ForOffered<(answer: FieldViewProps) => string | null | undefined> = {
  date: (answer) => describeMoment(getMoment(answer), answer.field.options),
  duration(answer) {
    // The type is checked rather than the truth of the value, so 0 hours is an answer.
    const { value, unit } = getDuration(answer)
    return typeof value === 'number' ? `${value} ${unit}` : null
  },
  list: ({ field, value }) =>
    field.options.selectMany
      ? asChosen(value)
          .map(({ label }) => label)
          .join(', ')
      : asResult<ListItem>(value).label,
  scale: ({ value }) => getScaleValue(value),
  text_long: describeText,
  text_short: describeText,
}

/** An answer as it is read, and nothing where there is none. */
export const describeValue = (answer: FieldViewProps) =>
  DESCRIPTIONS[answer.field.type]?.(answer) || null

export const describeAnswer = (field: FormField, entry: AnswerEntry | null | undefined) =>
  describeValue({ field, value: getResponseValue(field, entry) })
