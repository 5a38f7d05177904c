import { catchError, concat, defer, filter, mergeMap, of, switchMap, takeUntil } from 'rxjs'
import { ofType } from '~/state/action'
import { ViewMode } from '~/state/enums'
import type { Epic } from '~/state/epics/epic'
import { getFilterDataFromListState } from '~/state/lists/filter-data'
import { writeToCache } from '~/state/syncing/device-cache'
import { epicErrorHandler } from '~/state/syncing/epic-guard'
import type { ListMachine, ListSlice } from './list-machine'
import { requestSyncList } from './list-requests'

/** A cached slice without its filter, and without what requests of the last run left behind. */
function reviveSlice({ actions, options, reducers, getMeta }: ListMachine, cached: ListSlice) {
  const items = Object.entries(cached.list).map(([id, item]) => [
    id,
    item.isDeleting ? { ...item, isDeleting: false } : item,
  ])
  const slice: ListSlice = {
    ...cached,
    mode: ViewMode.SUCCESS,
    isLoadingPage: false,
    err: null,
    list: Object.fromEntries(items),
  }
  if (!slice.isFiltered) return slice
  const noFilter = getFilterDataFromListState(options, reducers.initialState)
  return reducers.reducer(slice, actions.applyFilter(noFilter, getMeta(slice.parentId)))
}

/** Shows what the device kept of a list at once, and then brings it up to date. */
export const buildOnInitList = (machine: ListMachine): Epic => {
  const { actions, logger, getCacheState, getMeta, onDestroy } = machine
  return (action$, store) =>
    action$.pipe(
      ofType(actions.initList),
      switchMap((init) => getCacheState(init).pipe(takeUntil(onDestroy(action$, init)))),
      filter((cached) => cached !== null),
      mergeMap((cached) => {
        const slice = reviveSlice(machine, cached)
        return concat(
          of(actions.hydrateList(slice, getMeta(slice.parentId))),
          defer(() => requestSyncList(machine, store, slice)),
        )
      }),
      catchError(epicErrorHandler(logger, 'onInitList')),
    )
}

/** Keeps the device's copy of the list. */
export const buildOnListUpdate = (machine: ListMachine): Epic => {
  const { actions, options, logger, getCacheKey, getSlice } = machine
  return (action$, store) =>
    writeToCache({
      change$: action$.pipe(
        ofType(actions.loadSuccess, actions.loadPageSuccess, actions.syncListSuccess),
      ),
      options: options.cacheOptions as NonNullable<typeof options.cacheOptions>,
      logger,
      failure: 'Failed to write list to cache',
      getEntry: () => {
        const slice = getSlice(store)
        const isReady = slice.init && slice.mode !== ViewMode.LOADING
        if (!isReady || (options.hasParentId && !slice.parentId)) return null
        return { key: getCacheKey(slice.parentId), slice }
      },
    }).pipe(catchError(epicErrorHandler(logger, 'onListUpdate')))
}
