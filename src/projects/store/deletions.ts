import { buildLogger } from '~/projects/logger'
import {
  ASSET_PROJECT_COLLECTION,
  DELETE_ASSET_PROJECT_PREFIX,
  DELETE_PROJECT_PREFIX,
  PROJECT_COLLECTION,
} from '~/projects/names'
import { buildDeleteRequest } from '~/state/requests/record-requests'
import { getDeleteAssetProject, getDeleteProject } from './selectors'

const logger = buildLogger('redux')

export const deleteProjectRequest = buildDeleteRequest({
  prefix: DELETE_PROJECT_PREFIX,
  getState: getDeleteProject,
  path: PROJECT_COLLECTION,
  logger,
})

/** Takes an asset out of a project, with all that it has there. */
export const deleteAssetProjectRequest = buildDeleteRequest({
  prefix: DELETE_ASSET_PROJECT_PREFIX,
  getState: getDeleteAssetProject,
  path: ASSET_PROJECT_COLLECTION,
  logger,
})
