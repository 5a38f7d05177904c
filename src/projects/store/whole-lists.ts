/*
 * Builds two lists of assets, one for an organization and one for a project, with separate state
 * but a common cache. In both, the id of the parent goes into the path, and the sync notifier is
 * built for the same parent collection.
 */
import type { AssetRecord } from '~/assets/asset-record'
import { createRecentStore, keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { buildLogger } from '~/projects/logger'
import { PROJECT_COLLECTION } from '~/projects/names'
import type { AssetProjectRecord } from '~/projects/project-record'
import { buildWholeList } from '~/state/lists/whole-list'
import { getMemberAssets, getOrganizationAssets } from './selectors'

const logger = buildLogger('redux')

/** Some companies have thousands of assets, which take megabytes. */
const storage = createRecentStore({
  storeName: 'redux-storage-whole-assets',
  description: 'Cache all assets of organizations and projects',
  cacheSize: 4,
})
/**
 * Both lists pass the same `storage`, so they share its `cacheSize` of 4; the prefix is what
 * differs between them.
 */
const keepAssets = (prefix: string) => ({ ...keepCopies(prefix, storage), throttle: 10_000 })

export const organizationAssets = buildWholeList<AssetRecord>({
  ...getOrganizationAssets,
  cacheOptions: keepAssets(getOrganizationAssets.prefix),
  listPath: (orgId) => `organizations/${orgId}/assets`,
  syncNotifier: buildParentChannelSyncNotifier('organizations', 'assets'),
  logger,
})

/**
 * Has the same path as the paged list of the project page but its own state, so filtering or
 * paging there leaves this one as it is.
 */
export const memberAssets = buildWholeList<AssetProjectRecord>({
  ...getMemberAssets,
  cacheOptions: keepAssets(getMemberAssets.prefix),
  listPath: (projectId) => `${PROJECT_COLLECTION}/${projectId}/assets`,
  syncNotifier: buildParentChannelSyncNotifier(PROJECT_COLLECTION, 'assets'),
  logger,
})
