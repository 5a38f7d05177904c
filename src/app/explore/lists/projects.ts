import { NAV_PROJECT_LIST_PREFIX } from '~/app/explore/names'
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
  prefix: NAV_PROJECT_LIST_PREFIX,
  cacheOptions: keepCopies(NAV_PROJECT_LIST_PREFIX),
  getState: getNavProjects,
  listPath: (orgId) => `organizations/${orgId}/projects`,
  syncNotifier: buildParentChannelSyncNotifier('organizations', 'projects'),
})
