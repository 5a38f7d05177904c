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
import type { PartSelector } from '~/state/slice-parts'
import { replaceObserved } from '~/state/syncing/replace-observed'
import { getShownId } from './choices'
import { buildLogger } from './logger'
import type { LiveItemName } from './model-state'
import {
  getAssetProjectReduxItem,
  getAssetReduxItem,
  getOrganizationReduxItem,
  getOrgProfileReduxItem,
  getProjectReduxItem,
} from './selectors'

const logger = buildLogger('redux')
const epicLogger = buildLogger('epics')

function liveItem<Item>(place: PartSelector<ReduxObservableItemState<Item>>, collection: string) {
  const itemPath = (id: string) => `${collection}/${id}`
  return new ReduxItem<Item>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    itemPath,
    itemSyncPath: itemPath,
    syncNotifier: buildInstanceSyncNotifier(collection),
    cacheOptions: keepCopies(place.prefix),
    logger,
  })
}

// A second view of the current records: as the REST API gives them, kept fresh by their channels.

export const organizationReduxItem = liveItem(getOrganizationReduxItem, ORGANIZATION_COLLECTION)
export const orgProfileReduxItem = liveItem(getOrgProfileReduxItem, PERSONNEL_COLLECTION)
export const projectReduxItem = liveItem(getProjectReduxItem, PROJECT_COLLECTION)
export const assetProjectReduxItem = liveItem(getAssetProjectReduxItem, ASSET_PROJECT_COLLECTION)
export const assetReduxItem = liveItem(getAssetReduxItem, ASSET_COLLECTION)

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
