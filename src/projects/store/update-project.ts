import { buildLogger } from '~/projects/logger'
import { PROJECT_COLLECTION, UPDATE_PROJECT_PREFIX } from '~/projects/names'
import type { ProjectRecord } from '~/projects/project-record'
import { buildUpdateRequestModal } from '~/state/modals/request-modal-builders'
import type { ProjectChanges } from './create-project'
import { getUpdateProject } from './selectors'

/** Edits a project in a dialog; `components/update-project-dialog` gives it its form. */
export const { requestModal: updateProjectRequestModal, setForm } = buildUpdateRequestModal<
  { model: ProjectRecord },
  ProjectChanges
>({
  prefix: UPDATE_PROJECT_PREFIX,
  getState: getUpdateProject,
  path: PROJECT_COLLECTION,
  logger: buildLogger('redux'),
})
