import { buildLogger } from '~/projects/logger'
import { PROJECT_COLLECTION } from '~/projects/names'
import { buildCreateRequest } from '~/state/requests/record-requests'
import { getCreateProject } from './selectors'

/** What a member says of a project, changed fields only. */
export interface ProjectChanges {
  name?: string
  description?: string
  isPrivate?: boolean
}

interface NewProject extends ProjectChanges {
  orgId?: string | null
  /** Whether it takes in assets. */
  locationOrientation?: 'none' | 'single' | 'many'
}

export const createProjectRequest = buildCreateRequest<NewProject>({
  ...getCreateProject,
  path: PROJECT_COLLECTION,
  logger: buildLogger('redux'),
})
