import { settleConflicts } from '~/core-components/entry/conflicts'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { type Edit, mergeEdit } from '~/domain/merge-edit'
import { describeAnswer } from '~/forms/response/describe-answer'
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
export function mergeAnswers({ base, mine, theirs }: Edit<MergedFields>) {
  const bringUpToDate = (merged: MergedFields) =>
    merged.formVersion === theirs.formVersion
      ? merged
      : mergeFields(merged.map(toEntry), versionOf(merged), versionOf(theirs))
  const known = byQuestion(bringUpToDate(base))
  const { changes, conflicts } = mergeEdit({
    base: known,
    mine: byQuestion(bringUpToDate(mine)),
    theirs: byQuestion(theirs),
  })
  const withAnswers = (answers: Partial<typeof known>) =>
    ofVersion(
      theirs.formVersion,
      theirs.map((merged) => ({ ...merged, response: answers[merged.id] ?? merged.response })),
    )
  const changed = Object.keys(changes).map((id) => [id, known[id]])
  return {
    merged: withAnswers(changes),
    /** What the member knows of theirs: where an answer was changed here, it hides what others gave since. */
    seen: withAnswers(Object.fromEntries(changed)),
    /** The questions to which others have given another answer, as it is read. */
    conflicts: theirs.flatMap(({ id, field }) => {
      const conflict = conflicts[id]
      if (!conflict) return []
      const [before, mine, theirs] = [known[id], conflict.mine, conflict.theirs].map((answer) =>
        describeAnswer(field, answer),
      )
      return theirs === before || theirs === mine
        ? []
        : [{ id, label: { text: field.title }, mine, theirs }]
    }),
  }
}

/**
 * The answers as they are to be saved. Where others have answered the same question, the member decides;
 * rejects when the member would rather go on editing.
 */
export async function settleAnswers(edit: Edit<MergedFields>): Promise<MergedFields> {
  const { merged, conflicts } = mergeAnswers(edit)
  if (!conflicts.length) return merged
  const sides = await settleConflicts(conflicts)
  if (!sides) throw EDITING_GOES_ON
  const givenUp = conflicts.filter((_conflict, at) => sides[at] === 'theirs').map(({ id }) => id)
  return ofVersion(
    merged.formVersion,
    merged.map((one, at) => (givenUp.includes(one.id) ? (edit.theirs[at] ?? one) : one)),
  )
}
