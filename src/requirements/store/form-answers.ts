import { catchError, EMPTY, mergeMap, of } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { AnswerEntry } from '~/forms/fields/answer'
import { logger } from '~/requirements/logger'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
  UPDATE_ASSET_FORM_RESPONSE_PREFIX,
  UPDATE_PROJECT_FORM_RESPONSE_PREFIX,
} from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { getItemFromState } from '~/state/items/item-state'
import type { ReduxItem } from '~/state/items/redux-item'
import { buildUpdateRequest } from '~/state/requests/record-requests'
import { assetFormRequirementReduxItem, projectFormRequirementReduxItem } from './items'
import { updateAssetFormReqResponse, updateProjectFormReqResponse } from './selectors'

/** Answers go to the server as part of the requirement that asked for them. */
export interface FormAnswers {
  formResponse: { id: string; formVersion: string; responses: (AnswerEntry | null)[] }
}

export const updateProjectFormReqResponseReduxRequest = buildUpdateRequest<FormAnswers>({
  prefix: UPDATE_PROJECT_FORM_RESPONSE_PREFIX,
  getState: updateProjectFormReqResponse,
  path: FORM_REQUIREMENT_COLLECTION,
  logger,
})

export const updateAssetFormReqResponseReduxRequest = buildUpdateRequest<FormAnswers>({
  prefix: UPDATE_ASSET_FORM_RESPONSE_PREFIX,
  getState: updateAssetFormReqResponse,
  path: ASSET_FORM_REQUIREMENT_COLLECTION,
  logger,
})

/**
 * The requirement on the screen has the saved answers at once. Whoever went on with older ones, until the
 * server's news come, would send those again with the next change.
 */
const buildOnAnswersSaved =
  (
    { actions }: typeof updateProjectFormReqResponseReduxRequest,
    item: ReduxItem<FormRequirement>,
  ): Epic =>
  (action$, store) =>
    action$.pipe(
      ofType(actions.requestSuccess),
      mergeMap(({ meta }) => {
        const sent = meta?.sent.payload
        const shown = getItemFromState(item.options.getState(store.getState()))
        const answers = sent?.body.formResponse
        if (!answers || shown?.id !== sent.data.id || shown.formResponse?.id !== answers.id)
          return EMPTY
        const formResponse = { ...shown.formResponse, responses: answers.responses }
        const saved = { item: { ...shown, formResponse } }
        return of(item.actions.syncItemSuccess(saved, { id: shown.id }))
      }),
      catchError(epicErrorHandler(logger, 'onAnswersSaved')),
    )

for (const [request, item] of [
  [updateProjectFormReqResponseReduxRequest, projectFormRequirementReduxItem],
  [updateAssetFormReqResponseReduxRequest, assetFormRequirementReduxItem],
] as const)
  request.epics.addEpic(buildOnAnswersSaved(request, item))
