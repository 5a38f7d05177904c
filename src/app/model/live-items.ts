import { catchError, distinctUntilChanged, map, switchMap } from 'rxjs'
import { ASSET_COLLECTION } from '~/assets/names'
import { keepCopies } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { Epic } from '~/state/epics/epic'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import { ReduxItem } from '~/state/items/redux-item'
import type { RootState } from '~/state/root-state'
import { replaceObserved } from '~/state/syncing/replace-observed'
import { getShownId } from './choices'
import { buildLogger } from './logger'
import type { LiveItemName } from './model-state'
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
const epicLogger = buildLogger('epics')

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

/** For the requests of the record that was left to end. */
const SETTLE_TIME = 10

/** Keeps a live item on the record that its part of the model names, from the very choice on. */
const followModel =
  <Item>(name: LiveItemName, { actions, options }: ReduxItem<Item>): Epic =>
  (action$, store) =>
    action$.pipe(
      map(() => getShownId(store.getState(), name) ?? null),
      distinctUntilChanged(),
      switchMap((id) => {
        const { init, id: followed } = options.getState(store.getState())
        return replaceObserved({
          destroy: init ? actions.destroyItem({}, { id: followed }) : null,
          init: id ? actions.initItem({ id }) : null,
          delay: SETTLE_TIME,
        })
      }),
      catchError(epicErrorHandler(epicLogger, `live item "${name}"`)),
    )

export const liveItemEpics = [
  followModel('assetProject', assetProjectReduxItem),
  followModel('asset', assetReduxItem),
  followModel('organization', organizationReduxItem),
  followModel('orgProfile', orgProfileReduxItem),
  followModel('project', projectReduxItem),
]
