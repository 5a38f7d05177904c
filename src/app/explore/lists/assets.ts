/*
 * Puts together the list of an organization's assets, searched by name or identifier and not
 * filtered by status.
 */
import { getNavAssets } from '~/app/explore/selectors'
import type { AssetRecord } from '~/assets/asset-record'
import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { ReduxList } from '~/state/lists/redux-list'
import { NAVIGATION_LIST_OPTIONS } from './shared-options'

/**
 * Built once, as the searched fields are the same for each call.
 */
const matches = applyAutoFilter(['name', 'identifier'], 1)

/** All assets of the current organization. */
export const reduxList = new ReduxList<AssetRecord>({
  ...NAVIGATION_LIST_OPTIONS,
  ...getNavAssets,
  cacheOptions: keepCopies(getNavAssets.prefix),
  // For 'o1' this gives 'organizations/o1/assets'; the notifier below must name the same parent
  // and children.
  listPath: (orgId) => `organizations/${orgId}/assets`,
  syncNotifier: buildParentChannelSyncNotifier('organizations', 'assets'),
  isVisible: (asset, { filter }) => matches(asset, filter),
})
