/*
 * Puts together the list of an organization's projects, with a search by name and a filter by
 * status that both come from buildStatusFiltering.
 */
import { getNavProjects } from '~/app/explore/selectors'
import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import type { ProjectRecord } from '~/projects/project-record'
import { buildStatusFiltering } from '~/projects/status-filtering'
import { ReduxList } from '~/state/lists/redux-list'
import type { StatusFilter } from '~/tasks/remove-by-status'
import { NAVIGATION_LIST_OPTIONS } from './shared-options'

/** The projects of the current organization. */
export const reduxList = new ReduxList<ProjectRecord, StatusFilter>({
  ...NAVIGATION_LIST_OPTIONS,
  ...buildStatusFiltering(['name']),
  ...getNavProjects,
  cacheOptions: keepCopies(getNavProjects.prefix),
  // For 'o1' this gives 'organizations/o1/projects'. The notifier has to name the same parent and
  // children, or the list would listen elsewhere than it reads.
  listPath: (orgId) => `organizations/${orgId}/projects`,
  syncNotifier: buildParentChannelSyncNotifier('organizations', 'projects'),
})
