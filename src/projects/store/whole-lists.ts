import type { AssetRecord } from '~/assets/asset-record'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { buildLogger } from '~/projects/logger'
import { PROJECT_COLLECTION } from '~/projects/names'
import type { AssetProjectRecord } from '~/projects/project-record'
import { buildWholeList } from '~/state/lists/whole-list'
import { getMemberAssets, getOrganizationAssets } from './selectors'

const logger = buildLogger('redux')

export const organizationAssets = buildWholeList<AssetRecord>({
  ...getOrganizationAssets,
  listPath: (orgId) => `organizations/${orgId}/assets`,
  syncNotifier: buildParentChannelSyncNotifier('organizations', 'assets'),
  logger,
})

export const memberAssets = buildWholeList<AssetProjectRecord>({
  ...getMemberAssets,
  listPath: (projectId) => `${PROJECT_COLLECTION}/${projectId}/assets`,
  syncNotifier: buildParentChannelSyncNotifier(PROJECT_COLLECTION, 'assets'),
  logger,
})
