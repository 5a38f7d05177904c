import { byQuestion, mergeAnswers } from './fields/merge-answers'
import { type MergedFields, mergeFields } from './fields/merge-fields'
import type { FormResponseRecord } from './form-record'
import { findChanges, serializeModel } from './response/answer-values'

/** Answers by the ids of their questions. */
export type EnteredAnswers = Readonly<Record<string, unknown>>

/** What a form is filled in for, such as a requirement. */
export interface AnsweredRecord {
  id: string
  collection: string
  name: string
  formResponse?: FormResponseRecord | null
}

/** What was entered into a form and neither saved nor cancelled. */
export interface AnswerDraft {
  /** With the questions and answers that the member saw. */
  record: AnsweredRecord
  answers: EnteredAnswers
  /** As it was when Save was pressed last: whoever cancels gives up no more than what was entered since. */
  promised?: Pick<AnswerDraft, 'record' | 'answers'>
  /** All that was sent without a reply. The server may have taken it. */
  sent?: readonly EnteredAnswers[]
  isSending?: boolean
  /** The message key of why the server does not take them. */
  refusal?: string
  /**
   * How often other answers to the same form were saved or given up. In another tab that has taken these
   * from the device too, and what changes is written anew.
   */
  outlived?: number
}

const NO_RESPONSE: FormResponseRecord = { id: '', formVersion: '', fields: [], responses: [] }

export const getResponseId = ({ record }: AnswerDraft) => record.formResponse?.id ?? ''

/** The form with what was entered into it. */
export function fillIn({ record, answers }: AnswerDraft) {
  const known = record.formResponse ?? NO_RESPONSE
  return serializeModel(known.fields, new Map(Object.entries(answers)), known)
}

export function withQuestions({ formVersion, fields, responses }: FormResponseRecord) {
  const version = { id: formVersion, fields }
  return mergeFields(responses, version, version)
}

export const listAnswers = (merged: MergedFields) => merged.map(({ response }) => response ?? null)

/** What was entered into a form, beside what the member saw there. */
export const toEdit = ({ record, answers, sent = [] }: AnswerDraft) => ({
  base: withQuestions(record.formResponse ?? NO_RESPONSE),
  mine: withQuestions(fillIn({ record, answers })),
  sent: sent.map((earlier) => withQuestions(fillIn({ record, answers: earlier }))),
})

/**
 * A draft beside the record as it is by now, but for the answers of others that the member could not see: an
 * answer that was begun here stands in their place. What was answered to questions that others have deleted
 * since, or that ask for something else, stays until its member hears of that.
 */
export function refreshDraft(draft: AnswerDraft, record: AnsweredRecord): AnswerDraft {
  const now = record.formResponse
  const known = draft.record.formResponse
  if (!now || !known || now === known || now.id !== known.id) return { ...draft, record }
  const edit = toEdit(draft)
  const { seen, lost } = mergeAnswers({ ...edit, theirs: withQuestions(now) })
  const asked = new Set(now.fields.map(({ id }) => id))
  const before = byQuestion(edit.base)
  const ids = new Map(
    // Where a question asks for something else, its id belongs to the new one.
    lost.map(({ id, field }) => [id, asked.has(id) ? `${id}/${field.version}` : id]),
  )
  const formResponse: FormResponseRecord = {
    ...now,
    // With questions that are deleted by now it is of no version.
    formVersion: lost.length > 0 ? '' : now.formVersion,
    fields: [...now.fields, ...lost.map(({ id, field }) => ({ ...field, id: ids.get(id) ?? id }))],
    responses: [...listAnswers(seen), ...lost.map(({ id }) => before[id] ?? null)],
  }
  const answers = Object.entries(draft.answers).map(([id, answer]) => [ids.get(id) ?? id, answer])
  return {
    ...draft,
    record: { ...record, formResponse },
    answers: Object.fromEntries(answers),
  }
}

/** Whether the form has all of these answers by now. Those to deleted questions it never gets. */
export function hasAnswers({ formResponse }: AnsweredRecord, answers: EnteredAnswers) {
  const known = formResponse ?? NO_RESPONSE
  const asked = new Set(known.fields.map(({ id }) => id))
  const entered = new Map(Object.entries(answers))
  return [...entered.keys()].every((id) => asked.has(id)) && !findChanges(known, entered).size
}
