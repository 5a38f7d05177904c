/*
 * Defines the five live items of the current records and the epics that move them from one record
 * to the next. Ids are read from the state again on each action, repeats are dropped, and a change
 * makes replaceObserved end the old item and start the new one. The link between asset and project
 * has an id stream of its own, because a list may tell its id before the model does.
 */
import { catchError, distinctUntilChanged, map, type Observable, scan, switchMap } from 'rxjs'
import { ASSET_COLLECTION } from '~/assets/names'
import { keepCopies } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import type { ReduxAction } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { Epic, EpicStore } from '~/state/epics/epic'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import { ReduxItem } from '~/state/items/redux-item'
import type { PartSelector } from '~/state/slice-parts'
import { replaceObserved } from '~/state/syncing/replace-observed'
import { assignAssetProjectToModel } from './actions'
import { getJoinedId, getListed, getShownId, isAwaited } from './choices'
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

/**
 * `place` says where in the state the item lives, and its prefix also sets up the cache. Loading
 * and syncing share one path: collection `tasks` with id `t1` gives `tasks/t1`.
 */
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
/**
 * A profile is a person record, so it is read from the personnel collection.
 */
export const orgProfileReduxItem = liveItem(getOrgProfileReduxItem, PERSONNEL_COLLECTION)
export const projectReduxItem = liveItem(getProjectReduxItem, PROJECT_COLLECTION)
export const assetProjectReduxItem = liveItem(getAssetProjectReduxItem, ASSET_PROJECT_COLLECTION)
export const assetReduxItem = liveItem(getAssetReduxItem, ASSET_COLLECTION)

/** For the requests of the record that was left to end. */
const SETTLE_TIME = 10

/**
 * May repeat an id as often as it likes, since `follow` drops the repeats. Null means that there
 * is nothing to follow.
 */
type FollowedIds = (action$: Observable<ReduxAction>, store: EpicStore) => Observable<string | null>

/**
 * Ignores what the action says and only uses it as a signal to read the state again.
 */
const shownIds =
  (name: LiveItemName): FollowedIds =>
  (action$, store) =>
    action$.pipe(map(() => getShownId(store.getState(), name)))

/**
 * Carried from one action to the next: `joinedId` tells whether the pair has changed, and `id` is
 * what is passed on.
 */
interface Joined {
  /** Of the shown asset in the shown project. */
  joinedId: string | null
  /** The same, unless they are not known to belong together. */
  id: string | null
}

/** The model hears late whether a project has an asset; the row that was tapped has told it already. */
const joinedIds: FollowedIds = (action$, store) =>
  action$.pipe(
    scan<ReduxAction, Joined>(
      (former, { type }) => {
        const state = store.getState()
        const joinedId = getJoinedId(state)
        const id = getShownId(state, 'assetProject')
        // While the project or the asset is awaited, an assigned link may still belong to the
        // former pair, so an empty one proves nothing yet.
        const isWhole = !isAwaited(state, 'project') && !isAwaited(state, 'asset')
        // A shown id counts at once. Without one, an assignment that comes when both sides have
        // settled is the final word, and its null replaces an id taken from a list.
        if (id || (isWhole && type === assignAssetProjectToModel.TYPE)) return { joinedId, id }
        // The same pair keeps its answer, so a row that is listed later does not change it.
        if (joinedId === former.joinedId) return former
        // A new pair is looked up once among the listed records. Going from j1 to an unlisted j2
        // gives null, which ends the item of j1 until the model shows an id.
        return { joinedId, id: getListed(state, 'assetProject', joinedId)?.id ?? null }
      },
      { joinedId: null, id: null },
    ),
    map(({ id }) => id),
  )

/** Keeps a live item on the record that its part of the model names, from the very choice on. */
const follow =
  <Item>(name: LiveItemName, { actions, options }: ReduxItem<Item>, toIds = shownIds(name)): Epic =>
  (action$, store) =>
    toIds(action$, store).pipe(
      distinctUntilChanged(),
      switchMap((id) => {
        const state = store.getState()
        // The stream brings only the new id, so the one to end has to come from the state.
        const { init, id: followed } = options.getState(state)
        // A row that a list already holds is handed to the new item along with its id; without one
        // the key is left out altogether.
        const listedItem = getListed(state, name, id) as Item | undefined
        // A first id of null passes distinctUntilChanged too, but with no item running both halves
        // are then null.
        return replaceObserved({
          destroy: init ? actions.destroyItem({}, { id: followed }) : null,
          init: id ? actions.initItem({ id, ...(listedItem && { listedItem }) }) : null,
          delay: SETTLE_TIME,
        })
      }),
      catchError(epicErrorHandler(epicLogger, `live item "${name}"`)),
    )

/**
 * Only the link needs `joinedIds`; the others fall back on the id that the state shows under their
 * name.
 */
export const liveItemEpics = [
  follow('assetProject', assetProjectReduxItem, joinedIds),
  follow('asset', assetReduxItem),
  follow('organization', organizationReduxItem),
  follow('orgProfile', orgProfileReduxItem),
  follow('project', projectReduxItem),
]
