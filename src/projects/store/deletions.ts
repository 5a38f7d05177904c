import { buildLogger } from '~/projects/logger'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import { buildDeleteRequest } from '~/state/requests/record-requests'
import { getDeleteAssetProject, getDeleteProject } from './selectors'

const logger = buildLogger('redux')

export const deleteProjectRequest = buildDeleteRequest({
  ...getDeleteProject,
  path: PROJECT_COLLECTION,
  logger,
})

/** Takes an asset out of a project, with all that it has there. */
export const deleteAssetProjectRequest = buildDeleteRequest({
  ...getDeleteAssetProject,
  path: ASSET_PROJECT_COLLECTION,
  logger,
})
