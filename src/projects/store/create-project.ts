import { ignoreElements, tap } from 'rxjs'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { buildLogger } from '~/projects/logger'
import { PROJECT_COLLECTION } from '~/projects/names'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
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

// In a long list it may stand out of sight: who hears nothing of it makes it again.
createProjectRequest.epics.addEpic(
  injectEpic(['$toast'], (action$, _store, { $toast }) =>
    action$.pipe(
      ofType(createProjectRequest.actions.requestSuccess),
      tap(() =>
        $toast.showI18nMessage({
          messageId: 'projects.create.success.message',
          type: TOAST_TYPES.info,
        }),
      ),
      ignoreElements(),
    ),
  ),
)
