import { getOrganizationReduxItem } from '~/app/model/selectors'
import { buildCreateCard } from '~/core-components/lists/create-card'
import { currentOf } from '~/core-utilities/streams/current-of'
import { createProjectRequest } from '~/projects/store/create-project'
import { ProjectForm } from './project-form'

/** Opens a form for a new project in its own place. */
export const CreateProjectCard = Object.assign(
  buildCreateCard(
    ProjectForm,
    createProjectRequest,
    (state$, dispatch, _props$, { sendRequest }) =>
      (project) =>
        dispatch(
          sendRequest({
            locationOrientation: 'many',
            ...project,
            isPrivate: Boolean(project.isPrivate),
            // Its projects are on screen before the organization itself has loaded.
            orgId: getOrganizationReduxItem(currentOf(state$)).id,
          }),
        ),
  ),
  { displayName: 'CreateProjectCard' },
)
