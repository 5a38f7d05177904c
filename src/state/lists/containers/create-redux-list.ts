import {
  combineLatest,
  concat,
  distinctUntilChanged,
  map,
  type Observable,
  of,
  switchMap,
  timer,
} from 'rxjs'
import { today$ } from '~/core-utilities/dates/today'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { ReduxAction } from '~/state/action'
import { compareProperties } from '~/state/components/props-from-state'
import { isErrorViewMode, ViewMode } from '~/state/enums'
import { canRequestPage } from '~/state/lists/epics/paging'
import { getFilterDataFromListState } from '~/state/lists/filter-data'
import { listItems } from '~/state/lists/item-maps'
import { getShownMode, type ReduxObservableListState } from '~/state/lists/list-state'
import type { ReduxList } from '~/state/lists/redux-list'
import type { RootState } from '~/state/root-state'
import { getOnline$ } from '~/state/server/online-stream'
import type { ReduxListComponentOptions } from './component-options'
import { buildHandler, type ListContainerProps, watchList } from './list-life'

/** What a list container gives its view. */
export interface ListProps<Row> {
  userId: string | null
  list: Row[]
  mode: ViewMode
  hasMore: boolean
  /** Of the whole list, also while it is filtered. */
  total: number
  isFiltered: boolean
  /** Whether an empty list has rows that its search or filter hides. */
  hasHiddenRows: boolean
  onLoadMore: () => void
  onRetryLoad: () => void
}

/**
 * A list that changes fast is drawn at the first change and once every so many milliseconds; but
 * what the user waits for, such as the first rows or the end of an outage, shows at once.
 */
const DRAW_INTERVAL = 500
const isAsAwaited = compareProperties(['mode', 'isLoadingPage', 'trouble'])

const isSameRows = compareProperties(['list', 'isFiltered', 'sortOptions'])
const isSameView = compareProperties([
  'list',
  'isFiltered',
  'sortOptions',
  'hasMore',
  'filteredHasMore',
  'mode',
  'isLoadingPage',
  'trouble',
  'total',
])

/** Within this time, in ms, a list comes from the device, if it is there. */
const DEVICE_TIME = 500

/** Says soon that there is no network: the server is asked again and again before the load fails. */
const tellOffline = <View extends Pick<ListProps<unknown>, 'list' | 'mode'>>([view, isOnline]: [
  View,
  boolean,
]): Observable<View> => {
  if (isOnline || view.mode !== ViewMode.LOADING || view.list.length > 0) return of(view)
  const offline = { ...view, mode: ViewMode.ENONET }
  return concat(of(view), timer(DEVICE_TIME).pipe(map(() => offline)))
}

/** Sorts and groups the items anew only when they, their filter or their order change, and on a new day. */
function buildGetRows<Item, Row, FilterOptions>(
  { options }: ReduxList<Item, FilterOptions>,
  { listTransform }: ReduxListComponentOptions<Item, Row, FilterOptions>,
) {
  let rows: Row[] = []
  let latest: ReduxObservableListState<Item, FilterOptions> | undefined
  let latestDay: number
  return (slice: ReduxObservableListState<Item, FilterOptions>, today: number) => {
    if (!latest || today !== latestDay || !isSameRows(latest, slice))
      rows = listTransform(options.listToArray(options, slice))
    latest = slice
    latestDay = today
    return rows
  }
}

const loadPage = <Item, FilterOptions>(
  { actions, options }: ReduxList<Item, FilterOptions>,
  slice: ReduxObservableListState<Item, FilterOptions>,
  parentId?: string | null,
) =>
  !slice.isLoadingPage && actions.loadPage(getFilterDataFromListState(options, slice), { parentId })

/** Asks again at once for what has failed, also while that waits for its next try. */
const retryLoad: typeof loadPage = (reduxList, slice, parentId) =>
  slice.trouble
    ? reduxList.actions.retryPage({}, { parentId })
    : loadPage(reduxList, slice, parentId)

/** The same for screens that show a list, or several, without a container of its own. */
export function retryFailed<Item, FilterOptions>(
  reduxList: ReduxList<Item, FilterOptions>,
  state: RootState,
  dispatch: (action: ReduxAction) => unknown,
) {
  const slice = reduxList.options.getState(state)
  const hasFailed = isErrorViewMode(getShownMode(slice))
  const action = hasFailed && retryLoad(reduxList, slice, slice.parentId)
  if (action) dispatch(action)
}

/**
 * Runs a list for one container, from the subscription to `listProps$` to its end. The handlers act
 * on the state of their own moment, and do nothing once the properties have ended.
 */
export function createReduxList<Item, Row, FilterOptions>(
  reduxList: ReduxList<Item, FilterOptions>,
  componentOptions: ReduxListComponentOptions<Item, Row, FilterOptions>,
  state$: Observable<RootState>,
  dispatch: (action: ReduxAction) => unknown,
  props$: Observable<ListContainerProps<FilterOptions>>,
) {
  type Slice = ReduxObservableListState<Item, FilterOptions>
  if (typeof reduxList?.actions?.initList?.TYPE !== 'string')
    throw new Error('ReduxListComponent missing required reduxList')
  const getRows = buildGetRows(reduxList, componentOptions)

  const store = { state$, dispatch }
  const act = buildHandler(reduxList, store, props$)

  const view$ = combineLatest([
    combineLatest([
      watchList(reduxList, componentOptions, store, props$).pipe(
        distinctUntilChanged<Slice>(isSameView),
        throttleEnds<Slice>(DRAW_INTERVAL, (last, next) => !isAsAwaited(last, next)),
      ),
      today$,
    ]).pipe(
      map(([slice, today]) => {
        const list = getRows(slice, today)
        const isEmpty = slice.mode === ViewMode.SUCCESS && list.length === 0
        const emptyMode = slice.isLoadingPage ? ViewMode.LOADING : ViewMode.NO_DATA
        return {
          list,
          mode: isEmpty ? emptyMode : getShownMode(slice),
          hasMore: slice.mode !== ViewMode.LOADING && canRequestPage(slice),
          total: slice.total,
          isFiltered: slice.isFiltered,
          hasHiddenRows: slice.isFiltered || listItems(slice.list).length > 0,
        }
      }),
    ),
    state$.pipe(map(getSignedInUserId), distinctUntilChanged()),
  ]).pipe(map(([view, userId]) => ({ ...view, userId })))
  const listProps$ = combineLatest([view$, getOnline$()]).pipe(switchMap(tellOffline))

  return {
    onLoadMore: () => {
      act(
        (props, slice) =>
          props.init === true &&
          !(slice.err || slice.trouble) &&
          canRequestPage(slice) &&
          loadPage(reduxList, slice, props.parentId),
      )
    },
    onRetryLoad: () => {
      act(({ parentId }, slice) => retryLoad(reduxList, slice, parentId))
    },
    listProps$,
  }
}
