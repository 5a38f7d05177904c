import {
  catchError,
  concatMap,
  distinctUntilChanged,
  EMPTY,
  map,
  merge,
  type Observable,
  of,
  startWith,
  switchMap,
  tap,
} from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import type { Epic, EpicStore } from '~/state/epics/epic'
import { compareFilterData, getFilterDataFromListState } from '~/state/lists/filter-data'
import type { FilterData } from '~/state/lists/list-state'
import type { ListMachine, ListSlice, ListStart } from './list-machine'
import { requestPage } from './list-requests'

/** Whether the server has more of what the list shows. */
export const canRequestPage = ({
  isFiltered,
  filteredHasMore,
  hasMore,
}: Pick<ListSlice, 'isFiltered' | 'filteredHasMore' | 'hasMore'>) =>
  isFiltered ? filteredHasMore : hasMore

/** A request that waited for the page before it may have been answered by that page. */
const isStillWanted = (slice: ListSlice) =>
  slice.isLoadingPage || (!slice.err && canRequestPage(slice))

interface PageLoading extends ListStart {
  action$: Observable<ReduxAction>
  store: EpicStore
  filterData: FilterData
}

/**
 * Loads the pages for one filter, one after another: the first by itself while the server has more
 * than the list holds, the others when they are asked for.
 */
function loadPages(
  machine: ListMachine,
  { action$, store, filterData, parentId, cached }: PageLoading,
) {
  const { actions, getSlice } = machine
  const { isFiltered, hasMore, currentPage, isLoadingPage } = getSlice(store)
  const needsFirstPage = hasMore && (isFiltered || (currentPage === 0 && !cached))
  // The counter tells the pages of the filter before, until this one has its first page.
  let hasFirstPage = !isFiltered

  const loadNextPage = () => {
    const slice = getSlice(store)
    const firstUnread = isFiltered ? slice.currentFilteredPage : slice.currentPage
    // Where there are no more, the last one is read again: a step further would leave a gap later.
    const nextPage = canRequestPage(slice) ? firstUnread : Math.max(0, firstUnread - 1)
    return requestPage(machine, action$, store, {
      filterData,
      parentId,
      currentPage: hasFirstPage ? nextPage : 0,
    }).pipe(
      tap(({ type }) => {
        if (type === actions.loadPageSuccess.TYPE) hasFirstPage = true
      }),
    )
  }

  return merge(
    needsFirstPage || isLoadingPage ? of(true) : EMPTY,
    action$.pipe(
      ofType(actions.loadPage),
      map(() => false),
    ),
  ).pipe(
    concatMap((isFirst) => (isFirst || isStillWanted(getSlice(store)) ? loadNextPage() : EMPTY)),
  )
}

export const buildOnLoadPage = (machine: ListMachine): Epic => {
  const { actions, options, logger, getSlice, onStart } = machine
  return (action$, store) =>
    onStart(action$, (start) =>
      options.hasParentId && !start.parentId
        ? EMPTY
        : action$.pipe(
            ofType(actions.applyFilter),
            startWith(null),
            map((): FilterData => getFilterDataFromListState(options, getSlice(store))),
            distinctUntilChanged<FilterData>(compareFilterData),
            switchMap((filterData) => loadPages(machine, { action$, store, filterData, ...start })),
          ),
    ).pipe(catchError(epicErrorHandler(logger, 'onLoadPage')))
}
