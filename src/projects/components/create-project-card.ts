import { getOrganizationReduxItem } from '~/app/model/selectors'
import { buildCreateCard } from '~/core-components/lists/create-card'
import { currentOf } from '~/core-utilities/streams/current-of'
import { createProjectRequest } from '~/projects/store/create-project'
import { ProjectForm } from './project-form'

/** Opens a form in its own place for a new project of the organization that is current as the card comes. */
export const CreateProjectCard = Object.assign(
  buildCreateCard(
    ProjectForm,
    createProjectRequest,
    (state$, dispatch, _props$, { sendRequest }) => {
      // Its projects are on screen before the organization itself has loaded.
      const { id: orgId } = getOrganizationReduxItem(currentOf(state$))
      return (project) =>
        dispatch(
          sendRequest({
            locationOrientation: 'many',
            ...project,
            isPrivate: Boolean(project.isPrivate),
            orgId,
          }),
        )
    },
  ),
  { displayName: 'CreateProjectCard' },
)
