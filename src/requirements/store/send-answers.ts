/*
 * Sends drafts of form answers and records in the store how that went. Both the sendAnswers action
 * and a change of status that closes work go through saveDraft, which notes the start, waits for
 * the server, and then notes success or failure. It throws failures on, because its callers treat
 * them differently: one shows a toast, the other lets them stop the closing. Refusals of the two
 * update requests themselves are turned into the same answersNotSaved action.
 */
import { catchError, EMPTY, from, ignoreElements, lastValueFrom, mergeMap } from 'rxjs'
import { EDITING_GOES_ON, getFailureMessage, isFinal } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { getId } from '~/core-utilities/links'
import { ownChange$ } from '~/core-utilities/own-changes'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { serializeModel } from '~/forms/response/answer-values'
import { isLockedStatus } from '~/projects/locks'
import { ASSET_FORM_REQUIREMENT_COLLECTION } from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import { ofType } from '~/state/action'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import { beforeStatus } from '~/tasks/before-status'
import { isOver } from '~/tasks/task-status'
import {
  type AnswerDraft,
  answersNotSaved,
  answersSaved,
  getResponseId,
  savingAnswers,
  sendAnswers,
} from './answer-drafts'
import {
  explainFailure,
  toAnswersUpdate,
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
} from './form-answers'
import { getAnswerDrafts } from './selectors'

/**
 * A failure that is not final gives undefined, so the draft is marked as not saved but without a
 * refusal.
 */
const refusalOf = (error: unknown) => (isFinal(error) ? getFailureMessage(error) : undefined)

/** Saves what was entered earlier, into what others have answered by now. */
export async function saveDraft(draft: AnswerDraft, { getState, dispatch }: EpicStore) {
  const { requirement, answers } = draft
  const { formResponse, collection } = requirement
  // Without a response there is nothing to update: no action is dispatched, and callers see an
  // ordinary success.
  if (!formResponse) return
  const { requestFactory } = (
    collection === ASSET_FORM_REQUIREMENT_COLLECTION
      ? updateAssetFormReqResponseReduxRequest
      : updateProjectFormReqResponseReduxRequest
  ).options
  dispatch(savingAnswers(draft))
  const entered = new Map(Object.entries(answers))
  const update = toAnswersUpdate(
    requirement,
    serializeModel(formResponse.fields, entered, formResponse),
  )
  try {
    // Waits until the request completes. One that completes without a value rejects as well, and
    // so counts as not saved.
    await lastValueFrom(requestFactory.sendRequest(update, getState()))
  } catch (error) {
    dispatch(answersNotSaved({ response: getResponseId(draft), refusal: refusalOf(error) }))
    throw error
  }
  dispatch(answersSaved(draft))
  // Comes after the await, so a failed request announces no change.
  ownChange$.next()
}

/**
 * Drafts are sent side by side, and a later one does not cut off the report on an earlier one. The
 * catch sits inside mergeMap: further out, the first failure would end the stream and later drafts
 * would not be sent.
 */
export const onSendAnswers = injectEpic(['$toast', '$translate'], (action$, store, dependencies) =>
  action$.pipe(
    ofType(sendAnswers),
    mergeMap(({ payload }) =>
      from(saveDraft(payload, store)).pipe(
        catchError((error) => {
          if (error === EDITING_GOES_ON) return EMPTY
          const { $toast, $translate } = dependencies
          const reason = $translate.text(explainFailure(error))
          $toast.showMessageSync(reason, payload.requirement.name, TOAST_TYPES.error)
          return EMPTY
        }),
      ),
    ),
    ignoreElements(),
  ),
)

/** Answers that the server refused while their page was open say so from then on. */
export const onRefusedAnswers: Epic = (action$) =>
  action$.pipe(
    ofType(
      updateAssetFormReqResponseReduxRequest.actions.requestError,
      updateProjectFormReqResponseReduxRequest.actions.requestError,
    ),
    mergeMap(({ payload: { err }, meta }) =>
      meta
        ? [
            answersNotSaved({
              response: meta.sent.payload.body.formResponse.id,
              refusal: refusalOf(err),
            }),
          ]
        : [],
    ),
  )

/** The ids of a form's requirement and of the work that it belongs to. */
const getWork = ({ id, task, assetTask, prj }: FormRequirement) => [
  id,
  getId(task),
  getId(assetTask),
  prj,
]

/** Whoever hands work in, or closes it, means it with what they have just entered. */
export const saveBeforeStatus: Epic = (_action$, store) => {
  beforeStatus(async (record: { status?: string }, status) => {
    const isClosing = isOver(status) || isLockedStatus(status)
    // Only a step into closed work matters. A record that is already locked is passed over, even
    // when its new status is also a closing one.
    if (!isClosing || isLockedStatus(record.status)) return
    const id = getId(record)
    // A match on any of the four ids will do, so closing a project takes in the drafts of all its
    // forms, and closing a task just its own.
    const drafts = Object.values(getAnswerDrafts(store.getState())).filter(({ requirement }) =>
      getWork(requirement).includes(id),
    )
    // One after another: the first error thrown leaves the remaining drafts unsent. If form f1 of
    // task t1 is refused for good, closing t1 carries on with the next draft, but handing in f1
    // itself fails.
    for (const draft of drafts)
      await saveDraft(draft, store).catch((error) => {
        if (error === EDITING_GOES_ON) throw error
        // What can't become part of the work must not keep the rest of it open.
        if (!isFinal(error) || draft.requirement.id === id)
          throw { status: getErrorStatus(error), code: explainFailure(error) }
      })
  })
  return EMPTY
}
