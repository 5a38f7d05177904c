import type { AnswerEntry } from '~/forms/fields/answer'
import { logger } from '~/requirements/logger'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
  UPDATE_ASSET_FORM_RESPONSE_PREFIX,
  UPDATE_PROJECT_FORM_RESPONSE_PREFIX,
} from '~/requirements/names'
import { buildUpdateRequest } from '~/state/requests/record-requests'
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
