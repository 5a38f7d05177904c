/*
 * Joins the lists and requests of projects into one slice. Its name 'projects' is also the key
 * that `getState` in the selectors reads from the root state, so the two must agree.
 */
import { defineSlice } from '~/state/define-slice'
import { reduxList } from './asset-project-list'
import { createProjectRequest } from './create-project'
import { deleteAssetProjectRequest, deleteProjectRequest } from './deletions'
import { updateProjectRequestModal } from './update-project'
import { memberAssets, organizationAssets } from './whole-lists'

export const projectsSlice = defineSlice('projects', [
  reduxList,
  organizationAssets.reduxList,
  memberAssets.reduxList,
  createProjectRequest,
  deleteAssetProjectRequest,
  deleteProjectRequest,
  updateProjectRequestModal,
])
