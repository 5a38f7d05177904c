/*
 * Selects the states of the explore lists from the appNavigation slice. getState picks the slice,
 * and partsOf turns it into a maker of selectors, one for each key.
 */
import type { AssetRecord } from '~/assets/asset-record'
import type { OrgRecord } from '~/organizations/org-record'
import type { AssetProjectRecord, ProjectRecord } from '~/projects/project-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { StatusFilter } from '~/tasks/remove-by-status'

/**
 * Adds the slice to the shared RootState by declaration merging. It is typed as a bare object, so
 * each selector below states its part's type itself.
 */
declare module '~/state/root-state' {
  interface RootState {
    appNavigation: object
  }
}

export const getState = ({ appNavigation }: RootState) => appNavigation

const part = partsOf(getState)

export const getNavOrganizations = part<ReduxObservableListState<OrgRecord>>('navOrganizations')
export const getNavProjects =
  part<ReduxObservableListState<ProjectRecord, StatusFilter>>('navProjects')
export const getNavAssetProjects =
  part<ReduxObservableListState<AssetProjectRecord, StatusFilter>>('navAssetProjects')
export const getNavAssets = part<ReduxObservableListState<AssetRecord>>('navAsset')
