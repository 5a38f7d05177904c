import type { ReduxObservableListOptions } from '~/state/lists/list-options'
import type { ListItem } from '~/state/lists/list-state'
import { fillAbsent, isFunction, isObjectLike } from '~/state/syncing/options'
import type { FilterModalOptions } from './filter-modal-options'

/** How screens show a list; `Row` is what the list's items become for the view. */
export interface ReduxListComponentOptions<Item, Row = ListItem<Item>, FilterOptions = object> {
  /** The list has a free-text filter only, whatever else it could filter by. */
  excludeFilterModalOptions: boolean
  listTransform: (items: ListItem<Item>[]) => Row[]
  /** The list container starts the list with its screen and ends it with it. */
  autoInit: boolean
  /** The list starts with the filter that the container's properties hold. */
  useInitFilter: boolean
  filterModalOptions?: FilterModalOptions<FilterOptions>
  /** Follows from the rest. */
  searchOnly: boolean
}

const DEFAULTS = {
  excludeFilterModalOptions: false,
  listTransform: <Items>(items: Items) => items,
  autoInit: true,
  useInitFilter: false,
}

export function applyDefaultReduxListComponentOptions<
  Item,
  Row = ListItem<Item>,
  FilterOptions = object,
>(
  { useFilterOptions, useSortOptions }: ReduxObservableListOptions<Item, FilterOptions>,
  given: Partial<ReduxListComponentOptions<Item, Row, FilterOptions>> = {},
) {
  const chosen = fillAbsent(given, DEFAULTS)
  const options = {
    ...chosen,
    searchOnly: chosen.excludeFilterModalOptions || !(useFilterOptions || useSortOptions),
  }
  if (!options.searchOnly && !isObjectLike(options.filterModalOptions))
    throw new Error('ReduxListComponentOptions missing required filterModalOptions')
  if (!isFunction(options.listTransform))
    throw new Error('ReduxListComponentOptions listTransform must be a function')
  return options as ReduxListComponentOptions<Item, Row, FilterOptions>
}
