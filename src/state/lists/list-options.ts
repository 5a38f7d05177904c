import type { Logger } from '~/core-utilities/logging/logger'
import type { HttpResponse } from '~/platform/http-client'
import type { RootState } from '~/state/root-state'
import type { CacheOptions } from '~/state/syncing/device-cache'
import type { RequestFactory, RestOptions } from '~/state/syncing/rest-factory'
import type { SyncNotifier } from '~/state/syncing/watch-server'
import type { Signal } from '~/state/syncing/when-server-is-back'
import type { ListResult, ListSyncResult } from './answers'
import type { FilterSettings } from './filter-data'
import type { DeleteItemPayload, UpdateSyncStatusPayload } from './list-actions'
import type {
  FilterData,
  ItemChanges,
  ItemMap,
  ListItem,
  ReduxListSortOptions,
  ReduxObservableListState,
} from './list-state'
import type { ListPageRequest, ListSyncPageRequest, SyncModelRequest } from './request-factories'

/** Lists that belong to a record make their paths from that record's id. */
export type ListPath = string | ((parentId: string) => string)

export interface ReduxObservableListCacheOptions extends CacheOptions {
  getKey?: (parentId: string) => string
  /** In place of `getKey`, for a list without a parent. */
  key?: string
  /** False while the copy from before is of more use than the list as it is. */
  isWorthKeeping?: (
    slice: Pick<ReduxObservableListState<unknown>, 'list' | 'hasMore' | 'total'>,
  ) => boolean
}

/** What a feature says of its list. */
export interface ReduxObservableListOptions<Item, FilterOptions = object>
  extends RestOptions,
    FilterSettings<FilterOptions> {
  /** Begins every action type of the list; no two lists share one. */
  prefix: string
  getState: (rootState: RootState) => ReduxObservableListState<Item, FilterOptions>
  logger: Logger
  /** Further fields of the slice. */
  initialState?: object
  /** The list belongs to a record, whose id is in its paths and in the meta of its actions. */
  hasParentId?: boolean

  listPath: ListPath
  /** Further query parameters of pages and syncs, without an outer "&". */
  listParams?: string
  pageSize?: number
  pageFactory?: RequestFactory<ListPageRequest<FilterOptions>>
  parseListResult?: (
    answer: HttpResponse,
    parseList: (items: ListItem<Item>[]) => ItemMap<Item>,
  ) => ListResult<Item>
  parseList?: (items: ListItem<Item>[]) => ItemMap<Item>

  /** Stands below the list's path when it is left out. */
  listSyncPath?: ListPath
  syncPageSize?: number
  syncListFactory?: RequestFactory<ListSyncPageRequest<FilterOptions>>
  parseListSyncResult?: (
    answer: HttpResponse,
    parseSyncList?: (items: ItemChanges<Item>) => ItemChanges<Item>,
  ) => ListSyncResult<Item>
  parseSyncList?: (items: ItemChanges<Item>) => ItemChanges<Item>
  syncNotifier: SyncNotifier
  syncNotifierThrottle?: number
  syncFilterDebounce?: number

  /** Follows from the parts of the filter data that the list uses. */
  useFiltering?: boolean
  /** Only false hides an item. */
  isVisible?: (
    item: ListItem<Item>,
    filterData: Required<FilterData<FilterOptions>>,
  ) => boolean | undefined
  isFilterDataDefault?: (filterData: FilterData<FilterOptions>) => boolean
  serializeFilterOptions?: (defaults: FilterOptions, current: FilterOptions) => string | null
  serializeSortOptions?: (
    defaults: ReduxListSortOptions,
    current: ReduxListSortOptions,
  ) => string | null
  applySortOptions?: (
    items: ListItem<Item>[],
    sortOptions: ReduxListSortOptions,
  ) => ListItem<Item>[]
  listToArray?: (
    options: ListSettings<Item, FilterOptions>,
    state: ReduxObservableListState<Item, FilterOptions>,
  ) => ListItem<Item>[]

  useDelete?: boolean
  deleteItemPath?: (id: string, payload: DeleteItemPayload) => string
  /** Put after the delete path and "&". */
  deleteParams?: string
  deleteFactory?: RequestFactory<DeleteItemPayload>

  /** Items are changed on the device first, and sent to the server afterwards. */
  useSyncUpdates?: boolean
  /** Items made on the device are held under their `requestId` until the server gives them an id. */
  canSyncCreate?: boolean
  syncModelPath?: ListPath
  syncModelFactory?: RequestFactory<SyncModelRequest>
  getSyncModelBody?: (item: ListItem<Item>) => object
  /** The types of the actions that change items on the device. */
  syncModelActionsTypes?: readonly string[]
  syncModelAttemptThrottle?: number
  /** False while an item has to wait for the change of another one to be sent before it. */
  mayBeSent?: (
    item: ListItem<Item>,
    state: ReduxObservableListState<Item, FilterOptions>,
  ) => boolean
  isRecoverable?: (status?: number) => boolean
  /** Whether an item has changes of its own that the server's data must not overwrite. */
  isProcessing?: (
    item: ListItem<Item>,
    options: ListSettings<Item, FilterOptions>,
    state: ReduxObservableListState<Item, FilterOptions>,
  ) => boolean
  /** Which item to keep when server data arrive for one with changes of its own. */
  handleProcessingConflict?: (
    oldItem: ListItem<Item>,
    newItem: ListItem<Item> | null,
    options: ListSettings<Item, FilterOptions>,
    state: ReduxObservableListState<Item, FilterOptions>,
  ) => ListItem<Item> | null
  /**
   * Merges the server's answer into the item that was sent. A list whose items change again while
   * they are being sent needs it, or the answer takes the place of the newer change.
   */
  syncModel?: (
    existingItem: ListItem<Item>,
    payload: UpdateSyncStatusPayload<Item>,
  ) => ListItem<Item>

  isAppReady$?: Signal
  isOnline$?: Signal
  isOffline$?: Signal
  cacheOptions?: ReduxObservableListCacheOptions | null
}

type Completed =
  | 'initialState'
  | 'hasParentId'
  | 'pageSize'
  | 'pageFactory'
  | 'parseListResult'
  | 'parseList'
  | 'listSyncPath'
  | 'syncPageSize'
  | 'syncListFactory'
  | 'parseListSyncResult'
  | 'syncNotifierThrottle'
  | 'syncFilterDebounce'
  | 'useFiltering'
  | 'isVisible'
  | 'isFilterDataDefault'
  | 'serializeFilterOptions'
  | 'serializeSortOptions'
  | 'listToArray'
  | 'deleteFactory'
  | 'syncModelFactory'
  | 'getSyncModelBody'
  | 'syncModelAttemptThrottle'
  | 'isRecoverable'

/** The options of a list with nothing left open, as its parts read them. */
export type ListSettings<Item, FilterOptions = object> = Omit<
  ReduxObservableListOptions<Item, FilterOptions>,
  Completed | 'cacheOptions'
> &
  Required<Pick<ReduxObservableListOptions<Item, FilterOptions>, Completed>> & {
    cacheOptions: (ReduxObservableListCacheOptions & { throttle: number }) | null
    /** `listToArray` sorts. */
    _hasSort: boolean
  }
