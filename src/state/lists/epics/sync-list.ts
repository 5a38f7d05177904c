import {
  catchError,
  combineLatest,
  concat,
  concatMap,
  debounceTime,
  defer,
  type Observable,
  of,
  startWith,
  switchMap,
  take,
  takeUntil,
} from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { ofType, type ReduxAction } from '~/state/action'
import type { Epic, EpicStore } from '~/state/epics/epic'
import { getEtagPages } from '~/state/lists/etag-pages'
import { getFilterDataFromListState } from '~/state/lists/filter-data'
import { whenServerIsBack } from '~/state/syncing/when-server-is-back'
import type { ListMachine } from './list-machine'
import { requestSyncList } from './list-requests'
import { canRequestPage } from './paging'

/** Syncs the list as it is now; a change of the filter gives the sync up. */
export const triggerSyncList = (
  machine: ListMachine,
  action$: Observable<ReduxAction>,
  store: EpicStore,
) =>
  defer(() => requestSyncList(machine, store, machine.getSlice(store))).pipe(
    takeUntil(action$.pipe(ofType(machine.actions.applyFilter))),
  )

/** The same until it succeeds: after a failure, once the list has loaded a page again. */
const syncInTheEnd = (...given: Parameters<typeof triggerSyncList>): Observable<ReduxAction> => {
  const [{ actions }, action$] = given
  const next$ = action$.pipe(
    ofType(actions.loadPageSuccess),
    take(1),
    switchMap(() => syncInTheEnd(...given)),
  )
  return triggerSyncList(...given).pipe(
    concatMap((action) =>
      action.type === actions.loadPageError.TYPE ? concat(of(action), next$) : of(action),
    ),
  )
}

/**
 * Syncs a list when its server side changes and when its filter has settled. The watch begins with
 * the first page, or at once when the list is already full or came from the cache.
 */
export const buildOnSyncList = (machine: ListMachine): Epic => {
  const { actions, options, logger, getSlice, onStart } = machine
  return (action$, store, dependencies) =>
    onStart(action$, ({ parentId, cached }) => {
      const slice = getSlice(store)
      const awaitsFirstPage =
        !cached && canRequestPage(slice) && !slice.currentPage && !slice.currentFilteredPage
      const ready$: Observable<unknown> = awaitsFirstPage
        ? action$.pipe(ofType(actions.loadPageSuccess), take(1))
        : of(null)
      return ready$.pipe(
        switchMap(() =>
          combineLatest([
            options
              .syncNotifier(parentId, store, dependencies)
              .pipe(throttleEnds(options.syncNotifierThrottle)),
            action$.pipe(
              ofType(actions.applyFilter),
              startWith(null),
              debounceTime(options.syncFilterDebounce),
            ),
          ]),
        ),
        switchMap(() => syncInTheEnd(machine, action$, store)),
      )
    }).pipe(catchError(epicErrorHandler(logger, 'onSyncList')))
}

/** A list that waits for a network goes on when the server answers. */
export const buildOnServerBack = (machine: ListMachine): Epic => {
  const { actions, options, logger, getMeta, getSlice } = machine
  return (action$, store) =>
    whenServerIsBack(action$, { ...options, getSlice: () => getSlice(store) }).pipe(
      switchMap((slice) => {
        const canSync = getEtagPages(options, slice).some(({ size }) => size > 0)
        const filterData = getFilterDataFromListState(options, slice)
        return canSync
          ? triggerSyncList(machine, action$, store)
          : of(actions.loadPage(filterData, getMeta(slice.parentId)))
      }),
      catchError(epicErrorHandler(logger, 'onServerBack')),
    )
}
