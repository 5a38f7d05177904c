/*
 * Asks the server for pages of a list and for what has changed in the items already held, and
 * turns every outcome into actions. A page request ends in loadPageSuccess or loadPageError. A
 * sync sends the versions held, part by part, and joins the answers into one syncListSuccess; with
 * no versions to send it becomes a request for the first page. Failures are caught here, so the
 * streams that start these requests go on.
 */
import {
  catchError,
  concatMap,
  connect,
  EMPTY,
  from,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  reduce,
  take,
} from 'rxjs'
import { isOutage } from '~/core-utilities/failures'
import { ofType, type ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import { type ListSyncResult, requireBody } from '~/state/lists/answers'
import {
  type ETagData,
  getEtagPages,
  mergeSyncListResults,
  nearestPage,
} from '~/state/lists/etag-pages'
import { getFilterDataFromListState } from '~/state/lists/filter-data'
import type { FilterData, ListItemMarks } from '~/state/lists/list-state'
import { askAgain } from '~/state/syncing/ask-again'
import { describeFailure, sendWithRetries } from '~/state/syncing/back-off'
import type { ListMachine, ListSlice } from './list-machine'

type Result = ListSyncResult<ListItemMarks>

/** Lists, unlike records, also repeat a request that was answered with a 501. */
export const mayPass = isOutage

/** The actions that answer a page request. */
export function requestPage(
  { actions, options, logger, getMeta }: ListMachine,
  action$: Observable<ReduxAction>,
  store: EpicStore,
  {
    filterData,
    currentPage,
    parentId,
  }: {
    filterData: FilterData
    currentPage: number
    parentId?: string | null
  },
): Observable<ReduxAction> {
  const meta = getMeta(parentId)
  // The state is read inside the function, so each new try is built from the state of that moment,
  // for instance with a newer token.
  const send = () =>
    options.pageFactory.sendRequest({ currentPage, filterData, ...meta }, store.getState())
  return sendWithRetries(() => askAgain(send), {
    logger,
    name: 'requestPage',
    mayPass,
    // This goes straight to the store because the returned stream stays silent until the tries are
    // over.
    onDelay: (err) => store.dispatch(actions.loadPageDelay(describeFailure(err), meta)),
    asked$: action$.pipe(ofType(actions.retryPage)),
  }).pipe(
    map(requireBody),
    mergeMap((answer) => {
      // The items go out before the page's success, so they are in the list when its page counter
      // moves on. An empty page brings only the success.
      const { list, size, hasMore, total } = options.parseListResult(answer, options.parseList)
      const pageSuccess = actions.loadPageSuccess({ hasMore, currentPage, total }, meta)
      return size > 0 ? of(actions.loadSuccess({ list }, meta), pageSuccess) : of(pageSuccess)
    }),
    catchError((err) => of(actions.loadPageError(describeFailure(err), meta))),
  )
}

function requestSyncListPage(
  { options, logger, getMeta }: ListMachine,
  store: EpicStore,
  state: ListSlice,
  { etags, size }: ETagData,
  currentPage: number,
): Observable<Result> {
  // The page size follows the number of versions in this part: in the tests 1200 items go out as
  // pages of 500, 500 and 200, and two items as a page of 20.
  const request = {
    currentPage,
    pageSize: nearestPage(size, options.pageSize, options.syncPageSize),
    filterData: getFilterDataFromListState(options, state),
    body: { list: etags },
    ...getMeta(state.parentId),
  }
  const send = () => options.syncListFactory.sendRequest(request, store.getState())
  return sendWithRetries(() => askAgain(send), { logger, name: 'requestSyncList', mayPass }).pipe(
    map((answer) => options.parseListSyncResult(requireBody(answer), options.parseSyncList)),
  )
}

/** Tells the server which versions of its items a slice holds; the answer is what has changed. */
export function requestSyncList(
  machine: ListMachine,
  action$: Observable<ReduxAction>,
  store: EpicStore,
  state: ListSlice,
): Observable<ReduxAction> {
  const { actions, options, getMeta } = machine
  const { isFiltered, parentId } = state
  const known = getEtagPages(options, state).filter(({ size }) => size > 0)
  // What was made on the device and not sent yet has no version.
  if (known.length === 0) {
    const filterData = getFilterDataFromListState(options, state)
    return requestPage(machine, action$, store, { filterData, currentPage: 0, parentId })
  }
  const meta = getMeta(parentId)
  const currentPage = isFiltered ? state.currentFilteredPage : state.currentPage
  // Only if every part says so is there more, which is why the reduction starts from true. The
  // total is that of the latest answer.
  const join = (all: Result, { hasMore, list, total }: Result): Result => ({
    hasMore: all.hasMore && hasMore,
    list: mergeSyncListResults(all.list, list),
    total,
  })
  const finish = (result: Result) =>
    actions.syncListSuccess({ isFiltered, currentPage, ...result }, meta)
  const results$ = from(known).pipe(
    concatMap((page, index) => requestSyncListPage(machine, store, state, page, index)),
  )
  // On a slow line a long list takes seconds: what one of its pages brings shows before the next is asked.
  const showEarly = ({ list }: Result) => {
    // Removals, which come as null, wait for the end: an item missing from one page may have moved
    // to a later one.
    const changes = Object.entries(list).filter(([, item]) => item)
    return changes.length
      ? of(actions.loadSuccess({ list: Object.fromEntries(changes) }, meta))
      : EMPTY
  }
  // The connect lets both branches share one run of the requests; two subscriptions would send
  // each of them twice. With three pages the first two show early, and the third comes with the
  // joined result.
  const finishAll = connect((result$: Observable<Result>) =>
    merge(
      result$.pipe(take(known.length - 1), concatMap(showEarly)),
      result$.pipe(reduce(join, { hasMore: true, list: {}, total: 0 }), map(finish)),
    ),
  )
  // If any page fails, one loadPageError takes the place of syncListSuccess. What was shown early
  // stays.
  return results$.pipe(
    known.length === 1 ? map(finish) : finishAll,
    catchError((err) => of(actions.loadPageError(describeFailure(err), meta))),
  )
}
