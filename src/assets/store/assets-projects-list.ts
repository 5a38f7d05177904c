/*
 * Sets up the list of projects that belong to one asset: where it is read, how it is filtered and
 * sorted, and where copies are kept. The shared options are spread in first, so a key that is set
 * further down replaces theirs.
 */
import { buildLogger } from '~/assets/logger'
import { ASSET_COLLECTION } from '~/assets/names'
import { sortByProperty } from '~/core-utilities/lists'
import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import type { AssetProjectRecord } from '~/projects/project-record'
import { buildStatusFiltering } from '~/projects/status-filtering'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { ReduxList } from '~/state/lists/redux-list'
import type { StatusFilter } from '~/tasks/remove-by-status'
import { getAssetsProjectsList } from './selectors'

/** The projects that an asset takes part in. */
export const reduxList = new ReduxList<AssetProjectRecord, StatusFilter>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...buildStatusFiltering(['project.name']),
  ...getAssetsProjectsList,
  cacheOptions: keepCopies(getAssetsProjectsList.prefix),
  pageSize: 100,
  hasParentId: true,
  // The parent's id is part of the path: for the asset 'a1' it is the collection's path followed
  // by '/a1/projects'.
  listPath: (assetId) => `${ASSET_COLLECTION}/${assetId}/projects`,
  syncNotifier: buildParentChannelSyncNotifier(ASSET_COLLECTION, 'projects'),
  // `sort` reorders the array that it is given and returns that same array, not a copy.
  applySortOptions: (projects) => projects.sort(sortByProperty('name', true, true)),
  logger: buildLogger('redux'),
})
