/*
 * Puts together the list of a project's assets from the shared navigation options, the status
 * filtering and its own selectors. Where two of the spread objects have the same key the later one
 * wins, so their order matters.
 */
import { getNavAssetProjects } from '~/app/explore/selectors'
import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import type { AssetProjectRecord } from '~/projects/project-record'
import { buildStatusFiltering } from '~/projects/status-filtering'
import { ReduxList } from '~/state/lists/redux-list'
import type { StatusFilter } from '~/tasks/remove-by-status'
import { NAVIGATION_LIST_OPTIONS } from './shared-options'

/** The assets that the current project has taken in. */
export const reduxList = new ReduxList<AssetProjectRecord, StatusFilter>({
  ...NAVIGATION_LIST_OPTIONS,
  ...buildStatusFiltering(['shortName', 'identifier']),
  ...getNavAssetProjects,
  cacheOptions: keepCopies(getNavAssetProjects.prefix),
  // The parent is a project here: for 'p1' the path is 'projects/p1/assets', and the notifier
  // names the same pair.
  listPath: (projectId) => `projects/${projectId}/assets`,
  syncNotifier: buildParentChannelSyncNotifier('projects', 'assets'),
})
