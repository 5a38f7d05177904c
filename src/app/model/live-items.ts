import { ASSET_COLLECTION } from '~/assets/names'
import { keepCopies } from '~/core-utilities/storage'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import { ReduxItem } from '~/state/items/redux-item'
import type { RootState } from '~/state/root-state'
import { buildLogger } from './logger'
import {
  ASSET_ITEM_PREFIX,
  ASSET_PROJECT_ITEM_PREFIX,
  ORG_PROFILE_ITEM_PREFIX,
  ORGANIZATION_ITEM_PREFIX,
  PROJECT_ITEM_PREFIX,
} from './names'
import {
  getAssetProjectReduxItem,
  getAssetReduxItem,
  getOrganizationReduxItem,
  getOrgProfileReduxItem,
  getProjectReduxItem,
} from './selectors'

const logger = buildLogger('redux')

function liveItem<Item>(
  prefix: string,
  collection: string,
  getState: (state: RootState) => ReduxObservableItemState<Item>,
) {
  const itemPath = (id: string) => `${collection}/${id}`
  return new ReduxItem<Item>({
    ...BASE_REDUX_LIST_OPTIONS,
    prefix,
    getState,
    itemPath,
    itemSyncPath: itemPath,
    syncNotifier: buildInstanceSyncNotifier(collection),
    cacheOptions: keepCopies(prefix),
    logger,
  })
}

// A second view of the current records: as the REST API gives them, kept fresh by their channels.

export const organizationReduxItem = liveItem(
  ORGANIZATION_ITEM_PREFIX,
  ORGANIZATION_COLLECTION,
  getOrganizationReduxItem,
)
export const orgProfileReduxItem = liveItem(
  ORG_PROFILE_ITEM_PREFIX,
  PERSONNEL_COLLECTION,
  getOrgProfileReduxItem,
)
export const projectReduxItem = liveItem(
  PROJECT_ITEM_PREFIX,
  PROJECT_COLLECTION,
  getProjectReduxItem,
)
export const assetProjectReduxItem = liveItem(
  ASSET_PROJECT_ITEM_PREFIX,
  ASSET_PROJECT_COLLECTION,
  getAssetProjectReduxItem,
)
export const assetReduxItem = liveItem(ASSET_ITEM_PREFIX, ASSET_COLLECTION, getAssetReduxItem)
