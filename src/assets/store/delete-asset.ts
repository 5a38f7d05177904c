/*
 * Builds the request that deletes an asset, bound to the part of the state that `getDeleteAsset`
 * reads.
 */
import { buildLogger } from '~/assets/logger'
import { ASSET_COLLECTION } from '~/assets/names'
import { buildDeleteRequest } from '~/state/requests/record-requests'
import { getDeleteAsset } from './selectors'

export const deleteAssetRequest = buildDeleteRequest({
  ...getDeleteAsset,
  path: ASSET_COLLECTION,
  logger: buildLogger('redux'),
})
