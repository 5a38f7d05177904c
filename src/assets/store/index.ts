import {
  ASSETS_PROJECTS_LIST_NAME,
  CREATE_ASSET_NAME,
  DELETE_ASSET_NAME,
  UPDATE_ASSET_NAME,
} from '~/assets/names'
import { combineSlices } from '~/state/slices'
import { createAssetRequestModal, updateAssetRequestModal } from './asset-dialogs'
import { reduxList } from './assets-projects-list'
import { deleteAssetRequest } from './delete-asset'
import { onMapsAllowed } from './maps-on-sign-in'
import type { AssetsState } from './selectors'

export const assets = combineSlices<AssetsState>({
  [CREATE_ASSET_NAME]: createAssetRequestModal.reducers.reducer,
  [DELETE_ASSET_NAME]: deleteAssetRequest.reducers.reducer,
  [UPDATE_ASSET_NAME]: updateAssetRequestModal.reducers.reducer,
  [ASSETS_PROJECTS_LIST_NAME]: reduxList.reducers.reducer,
})

export const epics = [
  ...reduxList.epics.epics,
  ...createAssetRequestModal.epics.epics,
  ...deleteAssetRequest.epics.epics,
  ...updateAssetRequestModal.epics.epics,
  onMapsAllowed,
]

export const deleteErrors = [deleteAssetRequest.actions.requestError]
