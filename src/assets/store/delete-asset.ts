import { buildLogger } from '~/assets/logger'
import { ASSET_COLLECTION, DELETE_ASSET_PREFIX } from '~/assets/names'
import { buildDeleteRequest } from '~/state/requests/record-requests'
import { getDeleteAsset } from './selectors'

export const deleteAssetRequest = buildDeleteRequest({
  prefix: DELETE_ASSET_PREFIX,
  getState: getDeleteAsset,
  path: ASSET_COLLECTION,
  logger: buildLogger('redux'),
})
