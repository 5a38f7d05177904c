import type { SortMethodName, SyncStatus, ViewMode } from '~/state/enums'

/** What the library reads of an item, and the marks that it sets on it. */
export interface ListItemMarks {
  id?: string
  /** The server's version of the item, sent back when the list is synced. */
  ETag?: string
  /** False while a filter hides the item. */
  isVisible?: boolean
  isDeleting?: boolean
  deleteItemError?: unknown
  syncStatus?: SyncStatus
  /** The item's key until the server gives it an id. */
  requestId?: string
}

export type ListItem<Item> = Item & ListItemMarks
export type ItemMap<Item> = Record<string, ListItem<Item>>
/** Items that came from the server; null stands for one that is gone. */
export type ItemChanges<Item> = Record<string, ListItem<Item> | null>

export interface ReduxListSortOptions {
  currentMethod: SortMethodName
  property: string
}

/** How a list is filtered and sorted; it holds only the parts that the list uses. */
export interface FilterData<FilterOptions = object> {
  filter?: string
  filterOptions?: FilterOptions
  sortOptions?: ReduxListSortOptions
}

/** The entry of an item with local changes. */
export interface UpdateEntry {
  status: SyncStatus
}
export type Updates = Record<string, UpdateEntry>

/** The slice of one list. It is stored on the device as it stands. */
export interface ReduxObservableListState<Item = ListItemMarks, FilterOptions = object>
  extends FilterData<FilterOptions> {
  /** Started, and not ended since. */
  init: boolean
  mode: ViewMode
  isLoadingPage: boolean
  /** Why the page that was asked for is late, while it is tried again. */
  trouble?: ViewMode
  filteredHasMore: boolean
  hasMore: boolean
  isFiltered: boolean
  /** The next page to ask for. */
  currentPage: number
  currentFilteredPage: number
  total: number
  filteredTotal: number
  list: ItemMap<Item>
  err: unknown
  /** Only in lists that belong to a record. */
  parentId?: string | null
  deleting?: object
  updates?: Updates
}

/** What a list says of itself: a page that is late tells why. */
export const getShownMode = ({
  mode,
  trouble,
}: Pick<ReduxObservableListState, 'mode' | 'trouble'>) => trouble ?? mode

export const withShownMode = <Slice extends Pick<ReduxObservableListState, 'mode' | 'trouble'>>(
  slice: Slice,
) => ({ ...slice, mode: getShownMode(slice) })
