import type { AssetRecord } from '~/assets/asset-record'
import type {
  ASSET_LIST_NAME,
  CREATE_PROJECT_NAME,
  DELETE_ASSET_PROJECT_NAME,
  DELETE_PROJECT_NAME,
  MEMBER_ASSETS_NAME,
  ORGANIZATION_ASSETS_NAME,
  UPDATE_PROJECT_NAME,
} from '~/projects/names'
import type { AssetProjectRecord, ProjectRecord } from '~/projects/project-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { AssetProjectFilter } from './asset-project-filter'

export interface ProjectsState {
  [ASSET_LIST_NAME]: ReduxObservableListState<AssetProjectRecord, AssetProjectFilter>
  [ORGANIZATION_ASSETS_NAME]: ReduxObservableListState<AssetRecord>
  [MEMBER_ASSETS_NAME]: ReduxObservableListState<AssetProjectRecord>
  [CREATE_PROJECT_NAME]: ReduxRequestState
  [UPDATE_PROJECT_NAME]: RequestModalState<{ model: ProjectRecord }>
  [DELETE_PROJECT_NAME]: ReduxRequestState
  [DELETE_ASSET_PROJECT_NAME]: ReduxRequestState
}

declare module '~/state/root-state' {
  interface RootState {
    projects: ProjectsState
  }
}

export const getState = ({ projects }: RootState) => projects
export const getAssetProjectList = (rootState: RootState) => getState(rootState).projectAssetList
export const getOrganizationAssets = (rootState: RootState) =>
  getState(rootState).organizationAssets
export const getMemberAssets = (rootState: RootState) => getState(rootState).memberAssets
export const getCreateProject = (rootState: RootState) => getState(rootState).createProject
export const getUpdateProject = (rootState: RootState) => getState(rootState).updateProject
export const getDeleteProject = (rootState: RootState) => getState(rootState).deleteProject
export const getDeleteAssetProject = (rootState: RootState) =>
  getState(rootState).deleteAssetProject
