import { isRecord } from '~/core-utilities/is-record'
import { type AnswerEntry, heldValue, isPlaceholder } from '~/forms/fields/answer'
import type { FieldType } from '~/forms/fields/field-type'
import type { FormField } from '~/forms/fields/form-field'
import { valueIsEqual } from './value-equality'

/** The questions of a form's version, and the answers of one response, each at the place of its question. */
export interface ResponseModel {
  fields?: readonly FormField[] | null
  responses?: readonly (AnswerEntry | null)[] | null
}

/** Stands for an answer that was never given. */
const NO_RESULT = {}

/** Whether the editor and the view of a question have the text itself, or the result of an answer. */
const HAS_TEXT: Record<FieldType, boolean> = {
  text_short: true,
  text_long: true,
  date: false,
  duration: false,
  scale: false,
  list: false,
  location: false,
  file: false,
  reference_link: false,
}

const isText = ({ type }: FormField) => HAS_TEXT[type]

function getText(field: FormField, entry: AnswerEntry | null | undefined) {
  const value = heldValue(entry)
  if (field.type === 'text_short' && field.options.isNumber)
    return typeof value === 'number' ? value : null
  // A number stays readable when the question later asks for text.
  return typeof value === 'number' ? String(value) : typeof value === 'string' ? value : ''
}

/** What the editor and the view of a field show: the text itself, or the result of an answer. */
export function getResponseValue(field: FormField, entry: AnswerEntry | null | undefined): unknown {
  if (isText(field)) return getText(field, entry)
  if (!entry || isPlaceholder(entry)) return NO_RESULT
  return entry.result
}

/** What of it differs from the response, by the ids of fields. */
export function findChanges(
  { fields, responses }: ResponseModel,
  entered: ReadonlyMap<string, unknown>,
): ReadonlyMap<string, unknown> {
  const changed = (fields ?? []).filter(
    (field, at) =>
      entered.has(field.id) &&
      !valueIsEqual(field, getResponseValue(field, responses?.[at]), entered.get(field.id)),
  )
  return new Map(changed.map(({ id }) => [id, entered.get(id)]))
}

/** Such as that of a question that asks no more. */
export const asResult = <Result extends object>(value: unknown): Partial<Result> =>
  isRecord<Result>(value) ? value : {}

/** An answer as it is entered: `serializeModel` makes the same of it again. */
export const toEntered = (field: FormField, entry: AnswerEntry | null | undefined) =>
  isText(field) ? (heldValue(entry) ?? '') : getResponseValue(field, entry)

/** The response with what was changed, by the ids of fields. All other answers stay as they were. */
export function serializeModel<Model extends ResponseModel>(
  fields: readonly FormField[],
  changes: ReadonlyMap<string, unknown>,
  model: Model,
) {
  const responses = fields.map((field, index) => {
    const entry = model.responses?.[index] ?? null
    if (!changes.has(field.id)) return entry
    const value = changes.get(field.id)
    // An emptied text is none any more, an emptied number is 0.
    const result = isText(field) ? { value: value === '' ? null : (value ?? 0) } : value
    return { ...entry, result } as AnswerEntry
  })
  return { ...model, responses }
}
