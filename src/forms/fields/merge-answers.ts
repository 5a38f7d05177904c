import { type Edit, mergeEdit } from '~/domain/merge-edit'
import type { AnswerEntry, MergedField } from './answer'
import type { FormVersion } from './form-field'
import { type MergedFields, mergeFields, ofVersion } from './merge-fields'

const versionOf = (merged: MergedFields): FormVersion => ({
  id: merged.formVersion,
  fields: merged.map(({ field }) => field),
})

/** An answer may not say what it belongs to: its place does. */
const toEntry = ({ id, field, response }: MergedField): AnswerEntry | null =>
  response ? { type: field.type, ...response, id } : null

const byQuestion = (merged: MergedFields) =>
  Object.fromEntries(merged.map(({ id, response }) => [id, response]))

/**
 * The answers of a response as others have left them, with those that were changed here. Others may have
 * answered a newer version of the form meanwhile: the questions are theirs.
 */
export function mergeAnswers({ base, mine, theirs }: Edit<MergedFields>): MergedFields {
  const bringUpToDate = (merged: MergedFields) =>
    merged.formVersion === theirs.formVersion
      ? merged
      : mergeFields(merged.map(toEntry), versionOf(merged), versionOf(theirs))
  const { changes } = mergeEdit({
    base: byQuestion(bringUpToDate(base)),
    mine: byQuestion(bringUpToDate(mine)),
    theirs: byQuestion(theirs),
  })
  return ofVersion(
    theirs.formVersion,
    theirs.map((merged) => ({ ...merged, response: changes[merged.id] ?? merged.response })),
  )
}
