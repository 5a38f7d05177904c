/*
 * Configures the generic choice screen for the projects of an organization. Two sets of options
 * work side by side: the organization's serve the header menu, the project's serve the rows. A
 * tapped project is selected and then leads forward to its assets.
 */
import { reduxList } from '~/app/explore/lists/projects'
import { buildOrganizationNavigationOptions } from '~/app/explore/options/organization-options'
import { buildProjectNavigationOptions } from '~/app/explore/options/project-options'
import { stateGoForward } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import { ProjectList } from '~/projects/components/project-list'
import { filterModalOptions } from '~/projects/components/status-filter'
import type { ProjectRecord } from '~/projects/project-record'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildChoiceScreen } from './choice-screen'

/** The projects of the current organization: choosing one leads to its assets. */
export const AppNavigationProjects = buildChoiceScreen({
  reduxList,
  componentOptions: applyDefaultReduxListComponentOptions(reduxList.options, {
    filterModalOptions,
  }),
  parent: 'organization',
  parentList: navStates.orgsList,
  title: 'projects.nav.banner.title',
  description: 'projects.nav.banner.description',
  // The organization is already current on this page, so its menu only navigates.
  buildOptions: (dispatch) => buildOrganizationNavigationOptions({ dispatch, selectFirst: false }),
  buildHandlers(dispatch) {
    // A row's project is not current yet, hence selectFirst: the page of assets that follows reads
    // its parent from the current project.
    const { selectThenNav, onItemShowOptions } = buildProjectNavigationOptions({
      dispatch,
      selectFirst: true,
    })
    return {
      onItemShowOptions,
      onClickItem: (_event: unknown, project?: ProjectRecord) =>
        project && selectThenNav(project, stateGoForward({ state: navStates.assetProjectsList })),
    }
  },
  // The third argument is the id of the current organization, or null while there is none.
  renderList: (list, handlers, organizationId) => (
    <ProjectList {...handlers} organizationId={organizationId} list={list.list} mode={list.mode} />
  ),
})
