/*
 * Turns choices and assignments in the model into the start and end of five live items. Each epic
 * receives a stream of ids, compares the newest with the one its item follows in the store, and
 * lets replaceObserved make the change. Organization, project and asset react to choices as well
 * as assignments, and read the model again whenever onMove emits. The other two follow assignments
 * alone.
 */
import { catchError, EMPTY, map, merge, type Observable, switchMap } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import type { Epic, EpicStore } from '~/state/epics/epic'
import type { ReduxItem } from '~/state/items/redux-item'
import type { RootState } from '~/state/root-state'
import { replaceObserved } from '~/state/syncing/replace-observed'
import {
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationProfileToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from './actions'
import { onMove } from './choices'
import {
  assetProjectReduxItem,
  assetReduxItem,
  organizationReduxItem,
  orgProfileReduxItem,
  projectReduxItem,
} from './live-items'
import { buildLogger } from './logger'
import { getAsset, getOrganization, getProject } from './selectors'

const logger = buildLogger('epics')

/** For the requests of the record that was left to end. */
const SETTLE_TIME = 10

/** A choice that a newer one overtakes never arrives: the item is back on the record of the model. */
const onReturn = (
  action$: Observable<ReduxAction>,
  store: EpicStore,
  select: (state: RootState) => object | null | undefined,
) => onMove(action$).pipe(map(() => getId(select(store.getState()))))

/** Keeps a live item on the record that its part of the model names, from the very choice on. */
const buildEpic =
  <Item>(
    name: string,
    { actions, options }: ReduxItem<Item>,
    watchId: (
      action$: Observable<ReduxAction>,
      store: EpicStore,
    ) => Observable<string | null | undefined>,
  ): Epic =>
  (action$, store) =>
    watchId(action$, store).pipe(
      switchMap((id) => {
        // A record usually comes twice, first as a choice and then as an assignment. If the item
        // already follows p2 when the assignment of p2 comes in, nothing is restarted. The id is
        // read from the store at that moment, so changes made by other actions are taken into
        // account.
        const { init, id: followed } = options.getState(store.getState())
        if (init && id === followed) return EMPTY
        // Either half may be null. Going from p1 to null only ends p1, a first choice only starts
        // an item, and going from p1 to p2 does both. The end names the followed id, not the new
        // one.
        return replaceObserved({
          destroy: init ? actions.destroyItem({}, { id: followed }) : null,
          init: id ? actions.initItem({ id }) : null,
          delay: SETTLE_TIME,
        })
      }),
      catchError(epicErrorHandler(logger, name)),
    )

/**
 * The merged streams carry two shapes of payload: a choice has `id`, an assignment has the record
 * under its own name, hence the `in` test. A null id is passed on as well and ends the item.
 */
export const liveItemEpics = [
  buildEpic('onAssetProjectSelected', assetProjectReduxItem, (action$) =>
    action$.pipe(
      ofType(assignAssetProjectToModel),
      map(({ payload }) => getId(payload.assetProject)),
    ),
  ),
  buildEpic('onAssetSelected', assetReduxItem, (action$, store) =>
    merge(
      action$.pipe(
        ofType(selectedAsset, assignAssetToModel),
        map(({ payload }) => ('id' in payload ? payload.id : getId(payload.asset))),
      ),
      onReturn(action$, store, getAsset),
    ),
  ),
  buildEpic('onOrganizationSelected', organizationReduxItem, (action$, store) =>
    merge(
      action$.pipe(
        ofType(selectedOrganization, assignOrganizationToModel),
        map(({ payload }) => ('id' in payload ? payload.id : getId(payload.organization))),
      ),
      onReturn(action$, store, getOrganization),
    ),
  ),
  buildEpic('onOrgProfileSelected', orgProfileReduxItem, (action$) =>
    action$.pipe(
      ofType(assignOrganizationProfileToModel),
      map(({ payload }) => getId(payload.orgProfile)),
    ),
  ),
  buildEpic('onProjectSelected', projectReduxItem, (action$, store) =>
    merge(
      action$.pipe(
        ofType(selectedProject, assignProjectToModel),
        map(({ payload }) => ('id' in payload ? payload.id : getId(payload.project))),
      ),
      onReturn(action$, store, getProject),
    ),
  ),
]
