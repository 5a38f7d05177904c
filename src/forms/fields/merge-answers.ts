import angular from 'angular'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { DELETED, type Edit, mergeEdit } from '~/domain/merge-edit'
import { settleEdit } from '~/domain/settle-edit'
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

export const byQuestion = (merged: MergedFields) =>
  Object.fromEntries(merged.map(({ id, response }) => [id, response]))

type Answers = ReturnType<typeof byQuestion>

/** Others may have answered a newer version of the form meanwhile: the questions are theirs. */
function askAnew(merged: MergedFields, theirs: MergedFields) {
  const isOfVersion = merged.formVersion === theirs.formVersion
  const asked = isOfVersion
    ? merged
    : mergeFields(merged.map(toEntry), versionOf(merged), versionOf(theirs))
  return byQuestion(asked)
}

const toEdit = ({ base, mine, theirs, sent }: Edit<MergedFields>): Edit<Answers> => ({
  base: askAnew(base, theirs),
  mine: askAnew(mine, theirs),
  theirs: byQuestion(theirs),
  sent: sent?.map((one) => askAnew(one, theirs)),
})

const withAnswers = (theirs: MergedFields, answers: Partial<Answers>) =>
  ofVersion(
    theirs.formVersion,
    theirs.map((merged) => ({ ...merged, response: answers[merged.id] ?? merged.response })),
  )

/** What was answered here to questions that others have deleted since, or that ask for something else by now. */
function findLost(edit: Edit<MergedFields>) {
  const [before, answers] = [byQuestion(edit.base), toEdit(edit)]
  return edit.mine.filter(
    ({ id, response }) =>
      !angular.equals(response, before[id]) && angular.equals(answers.mine[id], answers.base[id]),
  )
}

/** The answers of a response as others have left them, with those that were changed here. */
export function mergeAnswers(edit: Edit<MergedFields>) {
  const { changes, base } = mergeEdit(toEdit(edit))
  return {
    lost: findLost(edit),
    merged: withAnswers(edit.theirs, changes),
    /** What the member knows of theirs: where an answer was changed here, it hides what others gave since. */
    seen: withAnswers(edit.theirs, base),
  }
}

/** No answer goes without a word: its member may still need it. */
async function tellLost(lost: readonly MergedField[]) {
  const conflicts = lost.flatMap(({ field, response }) => {
    const mine = describeAnswer(field, response)
    return mine ? { label: { text: field.title }, mine, theirs: DELETED, isLost: true } : []
  })
  if (conflicts.length && !(await settleConflicts(conflicts))) throw EDITING_GOES_ON
}

/**
 * The answers as they are to be saved. Where others have answered the same question, the member decides;
 * rejects when the member would rather go on editing.
 */
export async function settleAnswers(
  edit: Edit<MergedFields>,
  lost: readonly MergedField[] = findLost(edit),
): Promise<MergedFields> {
  await tellLost(lost)
  const answers = toEdit(edit)
  const changes = await settleEdit(answers, {
    ask: settleConflicts,
    describe(id, conflict) {
      const field = edit.theirs.find((merged) => merged.id === id)?.field
      if (!field) return null
      const [before, mine, theirs] = [answers.base[id], conflict.mine, conflict.theirs].map(
        (answer) => describeAnswer(field, answer),
      )
      return theirs === before || theirs === mine
        ? null
        : { label: { text: field.title }, mine, theirs }
    },
  })
  return withAnswers(edit.theirs, changes)
}

/** Shows what was answered here when nobody asks for any of it any more. Rejects when the member cancels that. */
export function tellDeleted(
  answered: Omit<Edit<MergedFields>, 'theirs'>,
  lost: readonly MergedField[] = [],
) {
  const edit = { ...answered, theirs: ofVersion('', []) }
  return settleAnswers(edit, [...lost, ...findLost(edit)])
}
