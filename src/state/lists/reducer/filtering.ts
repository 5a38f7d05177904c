import { ViewMode } from '~/state/enums'
import { isVisibleItem } from '~/state/lists/displayed-list'
import { compareFilterData, getFilterDataFromListState } from '~/state/lists/filter-data'
import { changeItems } from '~/state/lists/item-maps'
import type { ListSettings } from '~/state/lists/list-options'
import type {
  FilterData,
  ItemMap,
  ListItem,
  ReduxObservableListState,
} from '~/state/lists/list-state'

/** The slice after its running page request was given up, so that the next one may start. */
export const withoutPageRequest = <
  State extends Pick<ReduxObservableListState, 'isLoadingPage' | 'mode' | 'trouble'>,
>(
  state: State,
): State => ({
  ...state,
  isLoadingPage: false,
  trouble: undefined,
  mode: state.mode === ViewMode.LOADING_MORE ? ViewMode.SUCCESS : state.mode,
})

export function buildFiltering<Item, FilterOptions>(options: ListSettings<Item, FilterOptions>) {
  type State = ReduxObservableListState<Item, FilterOptions>
  type Filter = FilterData<FilterOptions>
  // The number of items does not depend on their order.
  const unsorted = { ...options, _hasSort: false }

  /** Each part that the list uses, from the payload where it has one. */
  const readFilterData = (state: State, payload: Filter): Filter =>
    getFilterDataFromListState(options, { ...state, ...payload })

  const isVisible = (item: ListItem<Item>, filterData: Filter) =>
    options.isVisible(item, filterData as Required<Filter>) !== false

  /** Items keep their identity unless their visibility changes, and so does the whole map. */
  const updateVisibility = (items: ItemMap<Item>, filterData: Filter): ItemMap<Item> => {
    if (!options.useFiltering) return items
    return changeItems(items, (item) => {
      const visible = isVisible(item, filterData)
      return visible === isVisibleItem(item) ? item : { ...item, isVisible: visible }
    })
  }

  const storeFilterData = (state: State, filterData: Filter, list = state.list): State => {
    const isFiltered = !options.isFilterDataDefault(filterData)
    const next = { ...state, ...filterData, list, isFiltered }
    if (isFiltered && !state.isFiltered)
      Object.assign(next, { currentFilteredPage: 0, filteredHasMore: state.hasMore })
    if (!next.filteredHasMore)
      next.filteredTotal = next.total === 0 ? 0 : options.listToArray(unsorted, next).length
    return next
  }

  const applyFilter = (state: State, payload: Filter): State => {
    const filterData = readFilterData(state, payload)
    const list = updateVisibility(state.list, filterData)
    const next = storeFilterData(state, filterData, list)
    // A new filter gives up the page request that is under way, and asks for its own first page.
    const settled = compareFilterData(state, next)
      ? next
      : { ...withoutPageRequest(next), isLoadingPage: next.isFiltered && next.hasMore }
    // An error that is no longer shown must not keep further pages from loading.
    return payload.filter ? { ...settled, mode: ViewMode.SUCCESS, err: null } : settled
  }

  return { applyFilter, isVisible, readFilterData, storeFilterData, updateVisibility }
}
