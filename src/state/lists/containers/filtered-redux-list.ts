import { distinctUntilChanged, map, type Observable, of } from 'rxjs'
import type { ReduxAction } from '~/state/action'
import { compareProperties, getPropsFromState } from '~/state/components/props-from-state'
import { compareFilterData, getFilterDataFromListState } from '~/state/lists/filter-data'
import type { ListSettings } from '~/state/lists/list-options'
import type {
  FilterData,
  ReduxListSortOptions,
  ReduxObservableListState,
} from '~/state/lists/list-state'
import { withShownMode } from '~/state/lists/list-state'
import type { ReduxList } from '~/state/lists/redux-list'
import type { RootState } from '~/state/root-state'
import type { ReduxListComponentOptions } from './component-options'
import { createReduxList } from './create-redux-list'
import { buildHandler, type ListContainerProps } from './list-life'

/** What a filter container gives its view. */
export interface FilterProps<FilterOptions = object> {
  onFilterChange: (filter: string) => void
  onFilterOptionsUpdate: (filterOptions: FilterOptions) => void
  onSortOptionsUpdate: (sortOptions: ReduxListSortOptions) => void
}

/** The list's filter data, whenever a part of them changes. */
export const buildFilterData$ = <Item, FilterOptions>(
  state$: Observable<RootState>,
  options: ListSettings<Item, FilterOptions>,
) =>
  state$.pipe(
    map((rootState) => getFilterDataFromListState(options, options.getState(rootState))),
    distinctUntilChanged<FilterData<FilterOptions>>(compareFilterData),
  )

/** What the filter dialog opens with; null for a list without one. */
export const buildFilterModalOptions$ = <Item, Row, FilterOptions>(
  state$: Observable<RootState>,
  { searchOnly, filterModalOptions }: ReduxListComponentOptions<Item, Row, FilterOptions>,
  { getState }: ListSettings<Item, FilterOptions>,
) =>
  searchOnly || !filterModalOptions
    ? of(null)
    : state$.pipe(
        map(getState),
        distinctUntilChanged<ReduxObservableListState<Item, FilterOptions>>(
          compareProperties(['filterOptions', 'sortOptions']),
        ),
        map((slice) => filterModalOptions.getOptions(slice.filterOptions, slice.sortOptions)),
      )

/** How many items a list has, for screens that choose by it what to show. */
export const buildTotalProps$ = <Item, FilterOptions>(
  state$: Observable<RootState>,
  { getState }: ListSettings<Item, FilterOptions>,
) => {
  const getShown = (state: RootState) => withShownMode(getState(state))
  return getPropsFromState(state$, getShown, ['mode', 'isFiltered', 'total', 'filteredTotal'])
}

/** Change one part of the list's filter data; a part that the list does not use stays out of it. */
export function buildFilterHandlers<Item, FilterOptions>(
  reduxList: ReduxList<Item, FilterOptions>,
  state$: Observable<RootState>,
  dispatch: (action: ReduxAction) => unknown,
  props$: Observable<ListContainerProps<FilterOptions>>,
): FilterProps<FilterOptions> {
  const { actions, options } = reduxList
  const act = buildHandler(reduxList, { state$, dispatch }, props$)
  const replace = (change: FilterData<FilterOptions>) =>
    act(({ parentId }, slice) => {
      const current = getFilterDataFromListState(options, slice)
      const next = getFilterDataFromListState(options, { ...current, ...change })
      return !compareFilterData(current, next) && actions.applyFilter(next, { parentId })
    })
  return {
    onFilterChange: (filter) => replace({ filter }),
    onFilterOptionsUpdate: (filterOptions) => replace({ filterOptions }),
    onSortOptionsUpdate: (sortOptions) => replace({ sortOptions }),
  }
}

/** A list for one container with its free-text filter, for containers of a feature's own. */
export const createFilteredReduxList = <Item, Row, FilterOptions>(
  reduxList: ReduxList<Item, FilterOptions>,
  options: ReduxListComponentOptions<Item, Row, FilterOptions>,
  state$: Observable<RootState>,
  dispatch: (action: ReduxAction) => unknown,
  props$: Observable<ListContainerProps<FilterOptions>>,
) => ({
  ...createReduxList(reduxList, options, state$, dispatch, props$),
  onFilterChange: buildFilterHandlers(reduxList, state$, dispatch, props$).onFilterChange,
  filterData$: buildFilterData$(state$, reduxList.options),
})
