import { dequal } from 'dequal'
import { ANSWER_DRAFTS_NAME } from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { loadStoredState } from '~/state/persistence'
import type { RecordUpdate } from '~/state/requests/record-requests'
import type { RequestSuccess } from '~/state/requests/request-actions'
import { takeUpWork } from '~/state/unsent/unsent-in-state'
import {
  type FormAnswers,
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
} from './form-answers'
import { getAnswerDrafts } from './selectors'

/** Answers by the ids of their questions. */
export type EnteredAnswers = Readonly<Record<string, unknown>>

/** What was entered into a form and neither saved nor cancelled. */
export interface AnswerDraft {
  /** With the questions and answers that the member saw. */
  requirement: FormRequirement
  answers: EnteredAnswers
  isSending?: boolean
  /** The message key of why the server does not take them. */
  refusal?: string
  /**
   * How often other answers to the same form were saved or given up. In another tab that has taken these
   * from the device too, and what changes is written anew.
   */
  outlived?: number
}

/** By the id of the form response. */
export type AnswerDrafts = Readonly<Record<string, AnswerDraft>>

/** Outlives the page and the app; no answers end it. */
export const keepAnswers = makeActionCreator<AnswerDraft>(getAnswerDrafts.prefix, 'KEEP_ANSWERS')

/** Saves them from wherever the member is now. */
export const sendAnswers = makeActionCreator<AnswerDraft>(getAnswerDrafts.prefix, 'SEND_ANSWERS')

export const savingAnswers = makeActionCreator<AnswerDraft>(
  getAnswerDrafts.prefix,
  'SAVING_ANSWERS',
)

export const answersSaved = makeActionCreator<AnswerDraft>(getAnswerDrafts.prefix, 'ANSWERS_SAVED')

/** They stay on the device. Without a refusal another try may do better. */
export const answersNotSaved = makeActionCreator<{ response: string; refusal?: string }>(
  getAnswerDrafts.prefix,
  'ANSWERS_NOT_SAVED',
)

export const getResponseId = ({ requirement }: AnswerDraft) => requirement.formResponse?.id ?? ''

function without(drafts: AnswerDrafts, response: string) {
  const { [response]: ended, ...others } = drafts
  return ended ? others : drafts
}

const change = (drafts: AnswerDrafts, response: string, changes: Partial<AnswerDraft>) => {
  const draft = drafts[response]
  return draft ? { ...drafts, [response]: { ...draft, ...changes } } : drafts
}

const endSaved = (drafts: AnswerDrafts, { request }: RequestSuccess<RecordUpdate<FormAnswers>>) =>
  without(drafts, request.body.formResponse.id)

const reduce = reduceCases<AnswerDrafts>([
  on(keepAnswers, (drafts, draft) =>
    Object.keys(draft.answers).length > 0
      ? { ...drafts, [getResponseId(draft)]: draft }
      : without(drafts, getResponseId(draft)),
  ),
  // What was entered while they were on their way stays.
  on(answersSaved, (drafts, saved) => {
    const response = getResponseId(saved)
    const { answers, outlived = 0 } = drafts[response] ?? {}
    return dequal(answers, saved.answers)
      ? without(drafts, response)
      : change(drafts, response, { outlived: outlived + 1 })
  }),
  on(savingAnswers, (drafts, draft) => change(drafts, getResponseId(draft), { isSending: true })),
  on(answersNotSaved, (drafts, { response, refusal }) =>
    change(drafts, response, { isSending: false, refusal }),
  ),
  on(updateAssetFormReqResponseReduxRequest.actions.requestSuccess, endSaved),
  on(updateProjectFormReqResponseReduxRequest.actions.requestSuccess, endSaved),
  on(loadStoredState, (drafts, stored) =>
    takeUpWork(drafts, stored, ['requirements', ANSWER_DRAFTS_NAME], { isSending: false }),
  ),
])

export const answerDrafts = (drafts: AnswerDrafts = {}, action: ReduxAction) =>
  reduce(drafts, action)
