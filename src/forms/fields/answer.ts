import { isRecord } from '~/core-utilities/is-record'
import type { DomainLink } from '~/domain/entities'
import type { DurationUnit } from './duration-units'
import type { FieldType } from './field-type'
import type { FormField, ListItem } from './form-field'

export interface TextResult {
  value: string | number | null
}

/** Legacy screens hold a date; the store, requests and the component layer its milliseconds. */
export interface DateResult {
  value: Date | number | null
}

export interface DurationResult {
  value: number | null
  unit: DurationUnit
}

export interface ScaleResult {
  value: number
  /** The upper end of a range. */
  high?: number
}

/** By the type of the field. */
export interface Results {
  text_short: TextResult
  text_long: TextResult
  date: DateResult
  duration: DurationResult
  scale: ScaleResult
  list: ListItem | ListItem[] | null
  location: object | null
  file: DomainLink[]
  reference_link: DomainLink[]
}

export interface Answer {
  /** The field's. */
  id: string
  /** The field's when the answer was given. */
  type: FieldType
  /** One of `Results`. Readers test what they get: it may be old, or from elsewhere. */
  result: unknown
}

/** Stands for a field that was deleted before the response had an answer to it. */
export interface Placeholder {
  id: string
  legacy: true
}

export type AnswerEntry = Answer | Placeholder

/** One question with one response's answer to it. */
export interface MergedField {
  id: string
  field: FormField
  /** Missing where the response never had an entry. */
  response?: AnswerEntry
}

export const isPlaceholder = (entry: AnswerEntry | null | undefined): entry is Placeholder =>
  isRecord<Partial<Placeholder>>(entry) && entry.legacy === true

/** What an entry holds as the value of its answer, of whichever kind. */
export function heldValue(entry: AnswerEntry | null | undefined) {
  const result = entry && !isPlaceholder(entry) ? entry.result : null
  return isRecord<{ value?: unknown }>(result) ? result.value : undefined
}
