import { type AnswerEntry, isPlaceholder, type MergedField } from './answer'
import { convertResult } from './convert-result'
import type { FormField, FormVersion } from './form-field'
import { createFromFormField, newAnswer } from './new-answer'

/** Questions with their answers, and the version of the form that the questions are from. */
export type MergedFields<Field = MergedField> = Field[] & { formVersion: string }

export const ofVersion = <Field>(formVersion: string, fields: Field[]): MergedFields<Field> =>
  Object.assign(fields, { formVersion })

type Answers = readonly (AnswerEntry | null)[]

function bringUpToDate(field: FormField, previous: FormField | undefined, answers: Answers) {
  const old = answers.find((entry) => entry?.id === field.id)
  if (!old) return createFromFormField(field, true, true)
  const isUnchanged = previous !== undefined && previous.version === field.version
  if (isPlaceholder(old) || isUnchanged) return structuredClone(old)
  return old.type === field.type
    ? { ...newAnswer(field, true), result: convertResult(old.result, field, previous) }
    : newAnswer(field, true)
}

const merge = (
  { id, fields }: FormVersion,
  answer: (field: FormField, at: number) => AnswerEntry | undefined,
): MergedFields =>
  ofVersion(
    id,
    fields.map((field, at) => {
      const response = answer(field, at)
      return { id: field.id, field, ...(response && { response }) }
    }),
  )

/**
 * Puts a response's answers to the questions of the form's current version, or of its own where the
 * form takes no new responses. Null when neither version is there.
 */
export function mergeFields(
  answers: Answers | null,
  own: FormVersion | null,
  current: FormVersion,
): MergedFields
export function mergeFields(
  answers: Answers | null,
  own: FormVersion | null,
  current: FormVersion | null,
): MergedFields | null
export function mergeFields(
  answers: Answers | null,
  own: FormVersion | null,
  current: FormVersion | null,
) {
  const given = answers ?? []
  if (!current || own?.id === current.id)
    return own && merge(own, (_field, at) => structuredClone(given[at] ?? undefined))
  const previous = new Map(own?.fields.map((field) => [field.id, field]))
  return merge(current, (field) => bringUpToDate(field, previous.get(field.id), given))
}
