import { logger } from '~/forms/logger'
import { FORM_RESPONSE_COLLECTION, UPDATE_SINGLE_FORM_RESPONSE_PREFIX } from '~/forms/names'
import { buildUpdateRequest } from '~/state/requests/record-requests'
import { getUpdateSingleFormResponse } from './selectors'

export const updateSingleResponseReduxRequest = buildUpdateRequest({
  prefix: UPDATE_SINGLE_FORM_RESPONSE_PREFIX,
  getState: getUpdateSingleFormResponse,
  path: FORM_RESPONSE_COLLECTION,
  logger,
})
