import type { AssetRecord } from '~/assets/asset-record'
import type { OrgRecord } from '~/organizations/org-record'
import type { AssetProjectRecord, ProjectRecord } from '~/projects/project-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import type { StatusFilter } from '~/tasks/remove-by-status'
import {
  NAV_ASSET_LIST_NAME,
  NAV_ASSET_PROJECT_LIST_NAME,
  NAV_ORGANIZATION_LIST_NAME,
  NAV_PROJECT_LIST_NAME,
} from './names'

export interface AppNavigationState {
  [NAV_ASSET_PROJECT_LIST_NAME]: ReduxObservableListState<AssetProjectRecord, StatusFilter>
  [NAV_ASSET_LIST_NAME]: ReduxObservableListState<AssetRecord>
  [NAV_ORGANIZATION_LIST_NAME]: ReduxObservableListState<OrgRecord>
  [NAV_PROJECT_LIST_NAME]: ReduxObservableListState<ProjectRecord, StatusFilter>
}

declare module '~/state/root-state' {
  interface RootState {
    appNavigation: AppNavigationState
  }
}

export const getState = ({ appNavigation }: RootState) => appNavigation

const select =
  <Name extends keyof AppNavigationState>(name: Name) =>
  (rootState: RootState) =>
    getState(rootState)[name]

export const getNavOrganizations = select(NAV_ORGANIZATION_LIST_NAME)
export const getNavProjects = select(NAV_PROJECT_LIST_NAME)
export const getNavAssetProjects = select(NAV_ASSET_PROJECT_LIST_NAME)
export const getNavAssets = select(NAV_ASSET_LIST_NAME)
