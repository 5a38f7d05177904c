import { EMPTY, mergeMap } from 'rxjs'
import { EDITING_GOES_ON, isFinal } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { answersNotSaved, answersSaved } from '~/forms/store/answer-drafts'
import { getAnswerDrafts } from '~/forms/store/selectors'
import { explainFailure, refusalOf, saveDraft } from '~/forms/store/send-answers'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { beforeStatus, getWork } from '~/tasks/before-status'
import {
  takenAnswers$,
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
} from './form-answers'
import { assetFormRequirementReduxItem, projectFormRequirementReduxItem } from './items'

const [ofAsset, ofProject] = [
  updateAssetFormReqResponseReduxRequest.actions,
  updateProjectFormReqResponseReduxRequest.actions,
]

/** What the page of a form has saved waits no more. */
export const onSavedAnswers: Epic = (action$, store) =>
  action$.pipe(
    ofType(ofAsset.requestSuccess, ofProject.requestSuccess),
    mergeMap(({ payload }) => {
      const { id } = payload.request.body.formResponse
      const saved = getAnswerDrafts(store.getState())[id]?.promised
      return saved ? [answersSaved(saved)] : []
    }),
  )

/** On a slow line the record itself comes later, and would show the former answers until then. */
export const showTakenAnswers: Epic = (_action$, store) =>
  takenAnswers$.pipe(
    mergeMap(({ id, formResponse }) =>
      [assetFormRequirementReduxItem, projectFormRequirementReduxItem].flatMap(
        ({ actions, options }) => {
          const { item } = options.getState(store.getState())
          return item?.id === id
            ? [actions.syncItemSuccess({ item: { ...item, formResponse } }, { id })]
            : []
        },
      ),
    ),
  )

/** Answers that the server refused while their page was open say so from then on. */
export const onRefusedAnswers: Epic = (action$) =>
  action$.pipe(
    ofType(ofAsset.requestError, ofProject.requestError),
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

export const saveBeforeStatus: Epic = (_action$, store) => {
  beforeStatus(async ({ id }) => {
    const drafts = Object.values(getAnswerDrafts(store.getState())).filter(({ record }) =>
      getWork(record).includes(id),
    )
    for (const draft of drafts)
      await saveDraft(draft, store).catch((error) => {
        if (error === EDITING_GOES_ON) throw error
        // What can't become part of the work must not keep the rest of it open.
        if (!isFinal(error) || draft.record.id === id)
          throw { status: getErrorStatus(error), code: explainFailure(error) }
      })
  })
  return EMPTY
}
