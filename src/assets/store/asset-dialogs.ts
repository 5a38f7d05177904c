/*
 * Sets up the dialogs that create and change an asset, with shared builders for the request behind
 * each. Both work on the asset collection and log to the same place, and each takes its own part
 * of the state from its selector. Their forms are imported only when they are asked for.
 */
import type { AssetRecord } from '~/assets/asset-record'
import { buildLogger } from '~/assets/logger'
import { ASSET_COLLECTION } from '~/assets/names'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import { getCreateAsset, getUpdateAsset } from './selectors'

/** What the form hands over: changed fields only. */
type AssetChanges = Partial<Pick<AssetRecord, 'name' | 'identifier' | 'geo'>>

const logger = buildLogger('redux')

/** Creates an asset of the organization in which the dialog was opened. */
export const { requestModal: createAssetRequestModal } = buildCreateRequestModal<
  object,
  AssetChanges
>({
  ...getCreateAsset,
  path: ASSET_COLLECTION,
  // `orgId` comes last, so it wins over a field of that name among the entered ones.
  buildBody: (asset, _shown, orgId) => ({ ...asset, orgId }),
  loadComponent: async () => (await import('~/assets/components/asset-dialogs')).NewAsset,
  logger,
})

export const { requestModal: updateAssetRequestModal } = buildUpdateRequestModal<
  { model: AssetRecord },
  AssetChanges
>({
  ...getUpdateAsset,
  path: ASSET_COLLECTION,
  // The same module as for the new asset, so once either dialog has loaded it the other needs no
  // further download.
  loadComponent: async () => (await import('~/assets/components/asset-dialogs')).EditedAsset,
  logger,
})
