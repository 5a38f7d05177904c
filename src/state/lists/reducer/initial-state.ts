/*
 * Builds the slice that a list has before it is started, from fixed defaults, the list's own
 * initialState and the parts that its settings switch on.
 */
import { SortMethod, ViewMode } from '~/state/enums'
import type { ListSettings } from '~/state/lists/list-options'
import type { ReduxObservableListState } from '~/state/lists/list-state'

/**
 * Later spreads win: initialState may override the defaults, but not the optional parts below it.
 * The filter options are cloned, so that no slice shares the settings' object.
 */
export const buildInitialState = <Item, FilterOptions>({
  initialState,
  hasParentId,
  useAutoFilter,
  useFilterOptions,
  defaultFilterOptions,
  useSortOptions,
  defaultSortOptions,
  useDelete,
  useSyncUpdates,
}: ListSettings<Item, FilterOptions>): ReduxObservableListState<Item, FilterOptions> => ({
  init: false,
  mode: ViewMode.LOADING,
  isLoadingPage: false,
  filteredHasMore: false,
  hasMore: true,
  isFiltered: false,
  currentPage: 0,
  currentFilteredPage: 0,
  total: 0,
  filteredTotal: 0,
  list: {},
  err: null,
  ...initialState,
  ...(hasParentId && { parentId: null }),
  ...(useAutoFilter && { filter: '' }),
  ...(useFilterOptions && { filterOptions: structuredClone(defaultFilterOptions) }),
  ...(useSortOptions && {
    sortOptions: {
      currentMethod: SortMethod.ASCENDING.name,
      property: 'name',
      ...defaultSortOptions,
    },
  }),
  ...(useDelete && { deleting: {} }),
  ...(useSyncUpdates && { updates: {} }),
})
