/*
 * Brings a list back from what was kept of it, and writes it to the device's cache when it has
 * changed. On initList the kept slice loses the traces of old requests, is filtered anew unless it
 * came within the action itself, takes over what is still unsent in the store, and goes out as
 * hydrateList. The second epic answers each successful load, page or sync by taking the slice from
 * the store as it is at that time, not from the action.
 */
import { catchError, filter, map, switchMap, takeUntil } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType } from '~/state/action'
import { ViewMode } from '~/state/enums'
import type { Epic } from '~/state/epics/epic'
import { compareFilterData, getFilterDataFromListState } from '~/state/lists/filter-data'
import { onlyUnsent } from '~/state/lists/unsent-items'
import { writeToCache } from '~/state/syncing/device-cache'
import type { ListMachine, ListSlice } from './list-machine'

/** What was kept of a list, without what the requests of that time left behind. */
const reviveSlice = (kept: ListSlice): ListSlice => {
  // The request behind such a mark ended with the run that sent it, so no answer would ever take
  // the mark off. Items without it pass through as the same objects.
  const items = Object.entries(kept.list).map(([id, item]) => [
    id,
    item.isDeleting ? { ...item, isDeleting: false } : item,
  ])
  return {
    ...kept,
    mode: ViewMode.SUCCESS,
    isLoadingPage: false,
    trouble: undefined,
    err: null,
    list: Object.fromEntries(items),
  }
}

/** What was changed on the device meanwhile stands. */
const keepUnsent = (slice: ListSlice, current: ListSlice): ListSlice =>
  current.updates
    ? {
        ...slice,
        list: { ...slice.list, ...onlyUnsent(current).list },
        updates: { ...slice.updates, ...current.updates },
      }
    : slice

/** Shows what was kept of a list at once. */
export const buildOnInitList = (machine: ListMachine): Epic => {
  const { actions, options, reducers, logger, getCacheState, getMeta, getSlice, onDestroy } =
    machine
  /** What the device kept is filtered as the screen is now, not as it was then. */
  const filterAnew = (slice: ListSlice, current: ListSlice) => {
    // Where the two filters differ, the reducer is called directly and no applyFilter goes out. An
    // action would also reach the epics that listen for it, such as the one that loads pages.
    const filterData = getFilterDataFromListState(options, current)
    return compareFilterData(slice, filterData)
      ? slice
      : reducers.reducer(slice, actions.applyFilter(filterData, getMeta(slice.parentId)))
  }
  return (action$, store) =>
    action$.pipe(
      ofType(actions.initList),
      switchMap((init) =>
        getCacheState(init).pipe(
          filter((kept) => kept !== null),
          map(reviveSlice),
          map((slice) => (init.payload.kept ? slice : filterAnew(slice, getSlice(store)))),
          takeUntil(onDestroy(action$, init)),
        ),
      ),
      map((kept) => {
        // The store is read only now, after the wait for the cache. An item edited during that
        // wait is therefore in updates, and its version replaces the kept one with the same id.
        const slice = keepUnsent(kept, getSlice(store))
        return actions.hydrateList(slice, getMeta(slice.parentId))
      }),
      catchError(epicErrorHandler(logger, 'onInitList')),
    )
}

/** Keeps the device's copy of the list. */
export const buildOnListUpdate = (machine: ListMachine): Epic => {
  const { actions, options, logger, getCacheKey, getSlice } = machine
  const cacheOptions = options.cacheOptions as NonNullable<typeof options.cacheOptions>
  return (action$, store) =>
    writeToCache({
      change$: action$.pipe(
        ofType(actions.loadSuccess, actions.loadPageSuccess, actions.syncListSuccess),
      ),
      options: cacheOptions,
      logger,
      failure: 'Failed to write list to cache',
      // Reads the slice when it is asked for, and gives null for a list not started, still loading
      // or without the parent it needs. Of isWorthKeeping only an explicit false counts; undefined
      // lets the slice through.
      getEntry: () => {
        const slice = getSlice(store)
        const isReady = slice.init && slice.mode !== ViewMode.LOADING
        if (!isReady || (options.hasParentId && !slice.parentId)) return null
        if (cacheOptions.isWorthKeeping?.(slice) === false) return null
        return { key: getCacheKey(slice.parentId), slice }
      },
    }).pipe(catchError(epicErrorHandler(logger, 'onListUpdate')))
}
