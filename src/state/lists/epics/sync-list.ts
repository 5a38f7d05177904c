import {
  catchError,
  combineLatest,
  debounceTime,
  defer,
  delay,
  EMPTY,
  exhaustMap,
  filter,
  merge,
  type Observable,
  of,
  repeat,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs'
import { ownChange$ } from '~/core-utilities/own-changes'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import type { Epic, EpicStore } from '~/state/epics/epic'
import { watchServer } from '~/state/syncing/watch-server'
import { whenServerIsBack } from '~/state/syncing/when-server-is-back'
import type { ListMachine, ListSlice } from './list-machine'
import { requestSyncList } from './list-requests'
import { canRequestPage } from './paging'

/**
 * One sync at a time, so that each of them shows however slow the line is. What is asked for meanwhile
 * takes one more, and so does what a failed one would have told, when the list has loaded a page again.
 * A change of the filter gives it all up.
 */
const syncInTurn =
  (machine: ListMachine, action$: Observable<ReduxAction>, store: EpicStore) =>
  (ask$: Observable<unknown>) => {
    const { applyFilter, loadPageError, loadPageSuccess } = machine.actions
    let isAsked = false
    let hasFailed = false
    const sync$ = defer(() => {
      isAsked = false
      return requestSyncList(machine, action$, store, machine.getSlice(store))
    }).pipe(
      tap(({ type }) => {
        hasFailed = type === loadPageError.TYPE
      }),
    )
    const recovered$ = action$.pipe(
      ofType(loadPageSuccess),
      filter(() => hasFailed),
    )
    return merge(ask$, recovered$).pipe(
      tap(() => {
        isAsked = true
      }),
      exhaustMap(() =>
        sync$.pipe(
          repeat({ delay: () => (isAsked ? of(null) : EMPTY) }),
          takeUntil(action$.pipe(ofType(applyFilter))),
        ),
      ),
    )
  }

const hasFirstPage = (slice: ListSlice) =>
  !canRequestPage(slice) || slice.currentPage > 0 || slice.currentFilteredPage > 0

/**
 * Keeps a list in step with the server: asks what has changed when the watch of a list begins that was
 * read before, at each change there, when the filter has settled after that, and at once after a change
 * of the member's own. Under a filter the answer may lack what they have made: then it is asked for once
 * more with the next filter.
 */
export const buildOnSyncList = (machine: ListMachine): Epic => {
  const { actions, options, logger, getSlice, onStart } = machine
  const { hasParentId, syncFilterDebounce, useSyncUpdates } = options
  return (action$, store, dependencies) =>
    onStart(action$, ({ parentId, cached }) => {
      if (hasParentId && !parentId) return EMPTY
      const isHeld = () => Boolean(cached) || hasFirstPage(getSlice(store))
      const change$ = watchServer({
        notify: (onBegin) => options.syncNotifier(parentId, store, dependencies, onBegin),
        isHeld,
        throttle: options.syncNotifierThrottle,
      })
      const firstPage$ = action$.pipe(
        ofType(actions.loadPageSuccess),
        take(1),
        delay(syncFilterDebounce),
      )
      const settled$ = merge(
        isHeld() ? of(null) : firstPage$,
        action$.pipe(ofType(actions.applyFilter), debounceTime(syncFilterDebounce)),
      )
      // What a list sends by itself comes back in the answer.
      const own$ = useSyncUpdates ? EMPTY : ownChange$.pipe(filter(isHeld))
      let mayLackOwn = false
      const noteFilter = tap(() => {
        mayLackOwn = getSlice(store).isFiltered
      })
      const shown$ = action$.pipe(
        ofType(actions.applyFilter),
        filter(() => mayLackOwn),
        noteFilter,
        // The new filter ends the sync that runs.
        delay(0),
      )
      return merge(combineLatest([change$, settled$]), own$.pipe(noteFilter), shown$).pipe(
        syncInTurn(machine, action$, store),
      )
    }).pipe(catchError(epicErrorHandler(logger, 'onSyncList')))
}

/** A list that an outage has stopped goes on when the server answers, and says so once that has worked. */
export const buildOnServerBack = (machine: ListMachine): Epic => {
  const { actions, options, logger, getSlice } = machine
  return (action$, store) =>
    whenServerIsBack(action$, { ...options, getSlice: () => getSlice(store) }).pipe(
      switchMap((slice) =>
        requestSyncList(machine, action$, store, slice).pipe(
          takeUntil(action$.pipe(ofType(actions.applyFilter))),
        ),
      ),
      catchError(epicErrorHandler(logger, 'onServerBack')),
    )
}
