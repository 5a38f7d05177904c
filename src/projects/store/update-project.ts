/*
 * Builds the request that changes a project, together with its dialog. The dialog opens on a whole
 * `ProjectRecord`, while the request is typed to carry `ProjectChanges`.
 */
import { buildLogger } from '~/projects/logger'
import { PROJECT_COLLECTION } from '~/projects/names'
import type { ProjectRecord } from '~/projects/project-record'
import { buildUpdateRequestModal } from '~/state/modals/request-modal-builders'
import type { ProjectChanges } from './create-project'
import { getUpdateProject } from './selectors'

export const { requestModal: updateProjectRequestModal } = buildUpdateRequestModal<
  { model: ProjectRecord },
  ProjectChanges
>({
  ...getUpdateProject,
  path: PROJECT_COLLECTION,
  // A static import would load the dialog's code along with the store; this one waits until the
  // function is called.
  loadComponent: async () =>
    (await import('~/projects/components/update-project-dialog')).EditedProject,
  logger: buildLogger('redux'),
})
