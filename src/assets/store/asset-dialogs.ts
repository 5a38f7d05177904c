import type { AssetRecord } from '~/assets/asset-record'
import { buildLogger } from '~/assets/logger'
import { ASSET_COLLECTION, CREATE_ASSET_PREFIX, UPDATE_ASSET_PREFIX } from '~/assets/names'
import { getCurrentOrganization } from '~/core-utilities/current-organization'
import { getId } from '~/core-utilities/links'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import { getCreateAsset, getUpdateAsset } from './selectors'

/** What the form hands over: changed fields only. */
type AssetChanges = Partial<Pick<AssetRecord, 'name' | 'identifier' | 'geo'>>

const logger = buildLogger('redux')

/** Creates an asset of the organization that is current when it is saved. */
export const { requestModal: createAssetRequestModal, setForm: setCreateForm } =
  buildCreateRequestModal<object, AssetChanges>({
    prefix: CREATE_ASSET_PREFIX,
    getState: getCreateAsset,
    path: ASSET_COLLECTION,
    buildBody: (asset) => ({ ...asset, orgId: getId(getCurrentOrganization()) ?? null }),
    logger,
  })

export const { requestModal: updateAssetRequestModal, setForm: setUpdateForm } =
  buildUpdateRequestModal<{ model: AssetRecord }, AssetChanges>({
    prefix: UPDATE_ASSET_PREFIX,
    getState: getUpdateAsset,
    path: ASSET_COLLECTION,
    logger,
  })
