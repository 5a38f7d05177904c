/*
 * Locates the state of the project lists and requests. `getState` takes the slice from the root
 * state, and `part` makes a selector for a named part of it. The stores spread these selectors
 * into their options, so the place of a state is set here once for its writer and its readers.
 */
import type { AssetRecord } from '~/assets/asset-record'
import type { AssetProjectRecord, ProjectRecord } from '~/projects/project-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { AssetProjectFilter } from './asset-project-filter'

/**
 * Merges `projects` into the shared root type. `object` says nothing of the parts, so the type
 * given to a `part` call has to match the store built on it.
 */
declare module '~/state/root-state' {
  interface RootState {
    projects: object
  }
}

export const getState = ({ projects }: RootState) => projects

const part = partsOf(getState)

export const getAssetProjectList =
  part<ReduxObservableListState<AssetProjectRecord, AssetProjectFilter>>('projectAssetList')
/** All assets of an organization, and all that a project has, for the choice between them. */
export const getOrganizationAssets =
  part<ReduxObservableListState<AssetRecord>>('organizationAssets')
export const getMemberAssets = part<ReduxObservableListState<AssetProjectRecord>>('memberAssets')
export const getCreateProject = part<ReduxRequestState>('createProject')
export const getUpdateProject = part<RequestModalState<{ model: ProjectRecord }>>('updateProject')
export const getDeleteProject = part<ReduxRequestState>('deleteProject')
export const getDeleteAssetProject = part<ReduxRequestState>('deleteAssetProject')
