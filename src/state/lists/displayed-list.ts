import { listItems } from './item-maps'
import type {
  ItemMap,
  ListItem,
  ListItemMarks,
  ReduxListSortOptions,
  ReduxObservableListState,
} from './list-state'

interface DisplaySettings<Item> {
  _hasSort?: boolean
  applySortOptions?: (
    items: ListItem<Item>[],
    sortOptions: ReduxListSortOptions,
  ) => ListItem<Item>[]
}

/** What is read of a slice to show its items. */
type DisplayedSlice<Item> = Pick<
  ReduxObservableListState<Item, never>,
  'isFiltered' | 'sortOptions'
> & { list: ItemMap<Item> }

export const isVisibleItem = ({ isVisible }: ListItemMarks) => isVisible !== false

export const removeInvisible = <Item extends ListItemMarks>(items: readonly Item[]) =>
  items.filter(isVisibleItem)

/** The items as a screen shows them: visible ones only, in order. */
export function listToArray<Item>(
  { _hasSort, applySortOptions }: DisplaySettings<Item>,
  { list, isFiltered, sortOptions }: DisplayedSlice<Item>,
): ListItem<Item>[] {
  const items = listItems(list)
  // Whoever sorts them may do so in place.
  const shown = isFiltered ? removeInvisible(items) : [...items]
  return _hasSort && applySortOptions
    ? applySortOptions(shown, sortOptions as ReduxListSortOptions)
    : shown
}
