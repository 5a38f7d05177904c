import {
  ASSET_LIST_NAME,
  CREATE_PROJECT_NAME,
  DELETE_ASSET_PROJECT_NAME,
  DELETE_PROJECT_NAME,
  MEMBER_ASSETS_NAME,
  ORGANIZATION_ASSETS_NAME,
  UPDATE_PROJECT_NAME,
} from '~/projects/names'
import { combineSlices } from '~/state/slices'
import { reduxList } from './asset-project-list'
import { createProjectRequest } from './create-project'
import { deleteAssetProjectRequest, deleteProjectRequest } from './deletions'
import { assetProjectListActions, projectListActions } from './list-actions'
import type { ProjectsState } from './selectors'
import { updateProjectRequestModal } from './update-project'
import { memberAssets, organizationAssets } from './whole-lists'

export const projects = combineSlices<ProjectsState>({
  [ASSET_LIST_NAME]: reduxList.reducers.reducer,
  [ORGANIZATION_ASSETS_NAME]: organizationAssets.reduxList.reducers.reducer,
  [MEMBER_ASSETS_NAME]: memberAssets.reduxList.reducers.reducer,
  [CREATE_PROJECT_NAME]: createProjectRequest.reducers.reducer,
  [DELETE_PROJECT_NAME]: deleteProjectRequest.reducers.reducer,
  [DELETE_ASSET_PROJECT_NAME]: deleteAssetProjectRequest.reducers.reducer,
  [UPDATE_PROJECT_NAME]: updateProjectRequestModal.reducers.reducer,
})

export const epics = [
  ...reduxList.epics.epics,
  ...organizationAssets.reduxList.epics.epics,
  ...memberAssets.reduxList.epics.epics,
  ...createProjectRequest.epics.epics,
  ...deleteAssetProjectRequest.epics.epics,
  ...deleteProjectRequest.epics.epics,
  ...updateProjectRequestModal.epics.epics,
]

export const deleteErrors = [
  projectListActions.deleteItemError,
  assetProjectListActions.deleteItemError,
  deleteProjectRequest.actions.requestError,
  deleteAssetProjectRequest.actions.requestError,
]
