import {
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
  take,
} from 'rxjs'
import { buildInit$ } from '~/core-utilities/streams/filters'
import type { ReduxAction } from '~/state/action'
import { pageOf } from '~/state/components/states-on-page'
import { type FilterSettings, getFilterDataFromListState } from '~/state/lists/filter-data'
import type { InitListPayload } from '~/state/lists/list-actions'
import type { FilterData, ReduxObservableListState } from '~/state/lists/list-state'
import type { ListStore } from '~/state/lists/list-turns'
import type { ReduxList } from '~/state/lists/redux-list'

/** What the containers read of their own properties. */
export interface ListContainerProps<FilterOptions = object> extends FilterData<FilterOptions> {
  /** The list may start. */
  init?: boolean
  parentId?: string | null
}

export function getInitActionPayload<FilterOptions>(
  settings: FilterSettings<FilterOptions>,
  { useInitFilter }: { useInitFilter: boolean },
  props: ListContainerProps<FilterOptions>,
): InitListPayload<FilterOptions> {
  const filterData = useInitFilter ? getFilterDataFromListState(settings, props) : {}
  const given = Object.entries(filterData).filter(([part]) => part in props)
  return { parentId: props.parentId ?? undefined, ...Object.fromEntries(given) }
}

/** The place that a container's list stands in, by the page that its states belong to. */
const placeOf = <FilterOptions>(
  { hasParentId }: { hasParentId: boolean },
  { state$ }: ListStore,
  { parentId }: ListContainerProps<FilterOptions>,
) => ({ page: pageOf(state$), parentId: (hasParentId && parentId) || undefined })

/**
 * The list as its container may show it: empty until it may start and after each change of the
 * parent, and as it was while the page is hidden.
 */
export function watchList<Item, FilterOptions>(
  { options, reducers, turns }: ReduxList<Item, FilterOptions>,
  settings: { autoInit: boolean; useInitFilter: boolean },
  store: ListStore,
  props$: Observable<ListContainerProps<FilterOptions>>,
): Observable<ReduxObservableListState<Item, FilterOptions>> {
  type Props = ListContainerProps<FilterOptions>
  const { getState, hasParentId } = options

  const hold = (props: Props) => {
    const start = hasParentId ? getInitActionPayload(options, settings, props) : {}
    return turns.hold({ ...placeOf(options, store, props), start }, store)
  }
  /** A list that somebody else starts and ends. */
  const follow = (props: Props) => {
    const { page, parentId } = placeOf(options, store, props)
    return page.isOnScreen$.pipe(
      switchMap((isOnScreen) => (isOnScreen ? store.state$ : EMPTY)),
      map(getState),
      filter((slice) => !parentId || slice.parentId === parentId),
    )
  }
  /** There is no list of nobody's items, as after the record was deleted that they belonged to. */
  const isNobodys = ({ parentId }: Props) => Boolean(hasParentId) && !parentId
  const watch = settings.autoInit ? hold : follow

  return (settings.autoInit ? buildInit$(props$) : of(true)).pipe(
    switchMap(() => props$),
    distinctUntilChanged((a, b) => !hasParentId || a.parentId === b.parentId),
    switchMap((props) =>
      (isNobodys(props) ? EMPTY : watch(props)).pipe(startWith(reducers.initialState)),
    ),
    startWith(reducers.initialState),
  )
}

/**
 * Lets a handler act on the properties and the list of its own moment. Nothing happens any more once
 * the properties have ended.
 */
export const buildHandler =
  <Item, FilterOptions>(
    { options, turns }: ReduxList<Item, FilterOptions>,
    store: ListStore,
    props$: Observable<ListContainerProps<FilterOptions>>,
  ) =>
  (
    act: (
      props: ListContainerProps<FilterOptions>,
      slice: ReduxObservableListState<Item, FilterOptions>,
    ) => ReduxAction | false,
  ) => {
    props$
      .pipe(take(1))
      .subscribe((props) =>
        turns.use(placeOf(options, store, props), store, (slice) => act(props, slice)),
      )
  }
