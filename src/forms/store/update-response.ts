/*
 * Builds the request that updates a single form response, with its state where
 * getUpdateSingleFormResponse looks for it.
 */
import { logger } from '~/forms/logger'
import { FORM_RESPONSE_COLLECTION } from '~/forms/names'
import { buildUpdateRequest } from '~/state/requests/record-requests'
import { getUpdateSingleFormResponse } from './selectors'

export const updateSingleResponseReduxRequest = buildUpdateRequest({
  ...getUpdateSingleFormResponse,
  path: FORM_RESPONSE_COLLECTION,
  logger,
})
