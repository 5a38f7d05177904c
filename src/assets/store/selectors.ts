import type { AssetRecord } from '~/assets/asset-record'
import type {
  ASSETS_PROJECTS_LIST_NAME,
  CREATE_ASSET_NAME,
  DELETE_ASSET_NAME,
  UPDATE_ASSET_NAME,
} from '~/assets/names'
import type { AssetProjectRecord } from '~/projects/project-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { StatusFilter } from '~/tasks/remove-by-status'

export interface AssetsState {
  [CREATE_ASSET_NAME]: RequestModalState<object>
  [UPDATE_ASSET_NAME]: RequestModalState<{ model: AssetRecord }>
  [DELETE_ASSET_NAME]: ReduxRequestState
  [ASSETS_PROJECTS_LIST_NAME]: ReduxObservableListState<AssetProjectRecord, StatusFilter>
}

declare module '~/state/root-state' {
  interface RootState {
    assets: AssetsState
  }
}

export const getState = ({ assets }: RootState) => assets
export const getCreateAsset = (rootState: RootState) => getState(rootState).createAsset
export const getUpdateAsset = (rootState: RootState) => getState(rootState).updateAsset
export const getDeleteAsset = (rootState: RootState) => getState(rootState).deleteAsset
export const getAssetsProjectsList = (rootState: RootState) =>
  getState(rootState).assetsProjectsList
