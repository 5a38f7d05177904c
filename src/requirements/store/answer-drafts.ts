import { ANSWER_DRAFTS_NAME } from '~/requirements/names'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { loadStoredState } from '~/state/persistence'
import type { RecordUpdate } from '~/state/requests/record-requests'
import type { RequestSuccess } from '~/state/requests/request-actions'
import {
  type FormAnswers,
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
} from './form-answers'
import { getAnswerDrafts } from './selectors'

/** Answers by the ids of their questions. */
export type AnswerDraft = Readonly<Record<string, unknown>>

/** What was entered and neither saved nor cancelled, by the id of its form response. */
export type AnswerDrafts = Readonly<Record<string, AnswerDraft>>

/** Outlives the page and the app; no answers end it. */
export const keepAnswers = makeActionCreator<{ response: string; answers: AnswerDraft }>(
  getAnswerDrafts.prefix,
  'KEEP_ANSWERS',
)

function without(drafts: AnswerDrafts, response: string) {
  const { [response]: _ended, ...others } = drafts
  return others
}

const endSaved = (drafts: AnswerDrafts, { request }: RequestSuccess<RecordUpdate<FormAnswers>>) =>
  without(drafts, request.body.formResponse.id)

const reduce = reduceCases<AnswerDrafts>([
  on(keepAnswers, (drafts, { response, answers }) =>
    Object.keys(answers).length > 0
      ? { ...drafts, [response]: answers }
      : response in drafts
        ? without(drafts, response)
        : drafts,
  ),
  on(updateAssetFormReqResponseReduxRequest.actions.requestSuccess, endSaved),
  on(updateProjectFormReqResponseReduxRequest.actions.requestSuccess, endSaved),
  on(loadStoredState, (drafts, stored) => {
    const { requirements } = stored as { requirements?: Record<string, AnswerDrafts> }
    return { ...requirements?.[ANSWER_DRAFTS_NAME], ...drafts }
  }),
])

export const answerDrafts = (drafts: AnswerDrafts = {}, action: ReduxAction) =>
  reduce(drafts, action)
