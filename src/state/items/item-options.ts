import type { Logger } from '~/core-utilities/logging/logger'
import type { HttpResponse } from '~/platform/http-client'
import type { RootState } from '~/state/root-state'
import { buildDeleteFactory } from '~/state/syncing/deletion'
import { BASE_CACHE_OPTIONS, type CacheOptions } from '~/state/syncing/device-cache'
import { fillAbsent, isFunction, isObjectLike, requireOptions } from '~/state/syncing/options'
import type { RequestFactory, RestOptions } from '~/state/syncing/rest-factory'
import type { SyncNotifier } from '~/state/syncing/watch-server'
import type { Signal } from '~/state/syncing/when-server-is-back'
import {
  defaultParseItem,
  type ItemResult,
  type ItemSyncResult,
  parseItemResult,
  parseItemSyncResult,
} from './answers'
import type { ReduxObservableItemState } from './item-state'
import {
  buildItemFactory,
  buildSyncItemFactory,
  type ItemRequest,
  type ItemSyncRequest,
} from './request-factories'

export interface ItemCacheOptions extends CacheOptions {
  getKey: (id: string) => string
}

/** What a feature says of the record that it observes. */
export interface ReduxObservableItemOptions<Item> extends RestOptions {
  /** Begins every action type of the record; no two share one. */
  prefix: string
  getState: (rootState: RootState) => ReduxObservableItemState<Item>
  logger: Logger
  /** Further fields of the slice, or other first values of its own. */
  initialState?: object
  itemPath: (id: string) => string
  /** The query of record and refresh requests, without an outer "?" or "&". */
  itemParams?: string
  itemFactory?: RequestFactory<ItemRequest>
  parseItemResult?: (answer: HttpResponse, parseItem: (item: Item) => Item) => ItemResult<Item>
  parseItem?: (item: Item) => Item
  itemSyncPath: (id: string) => string
  syncItemFactory?: RequestFactory<ItemSyncRequest>
  parseItemSyncResult?: (answer: HttpResponse) => ItemSyncResult<Item>
  syncNotifier: SyncNotifier
  syncNotifierThrottle?: number
  useDelete?: boolean
  deleteItemPath?: (id: string, request: ItemRequest) => string
  /** Put after the delete path and "&". */
  deleteParams?: string
  deleteFactory?: RequestFactory<ItemRequest>
  /** Records are not changed on the device first, as items of lists are: this is only checked. */
  useSyncUpdates?: boolean
  syncModelPath?: (id: string) => string
  syncModelActionsTypes?: readonly string[]
  /** The server answers: a record that failed for want of a network is asked for again. */
  isOnline$?: Signal
  cacheOptions?: ItemCacheOptions | null
  /**
   * What the lists on the device hold of the record: it shows until the server's copy arrives, and without a
   * network where the record was never opened.
   */
  findInLists?: (rootState: RootState, id: string) => Item | null | undefined
}

export const BASE_OPTIONS = {
  crossDomain: false,
  initialState: {},
  parseItem: defaultParseItem,
  parseItemResult,
  parseItemSyncResult,
  syncNotifierThrottle: 5000,
  useDelete: false,
  cacheOptions: null,
}

type Completed = keyof typeof BASE_OPTIONS | 'itemFactory' | 'syncItemFactory' | 'deleteFactory'

/** The options of a record with nothing left open. */
export type ItemSettings<Item> = Omit<ReduxObservableItemOptions<Item>, Completed> &
  Required<Omit<Pick<ReduxObservableItemOptions<Item>, Completed>, 'cacheOptions'>> & {
    cacheOptions: (ItemCacheOptions & { throttle: number }) | null
  }

export function validateOptions<Item>(options: ItemSettings<Item>) {
  const { cacheOptions, useDelete, useSyncUpdates } = options
  requireOptions('ReduxItemEpics', [
    [isFunction(options.syncNotifier), 'syncNotifier'],
    [isFunction(options.itemPath), 'function itemPath'],
    [isFunction(options.itemSyncPath), 'function itemSyncPath'],
    [isFunction(options.parseItemResult), 'parseItemResult'],
    [isFunction(options.parseItemSyncResult), 'parseItemSyncResult'],
    [!useDelete || isFunction(options.deleteItemPath), 'deleteItemPath'],
    [!useSyncUpdates || isFunction(options.syncModelPath), 'syncModelPath'],
    [!useSyncUpdates || Array.isArray(options.syncModelActionsTypes), 'syncModelActionsTypes'],
    [!cacheOptions || isObjectLike(cacheOptions.localForage), 'localForage instance'],
    [!cacheOptions || isFunction(cacheOptions.getKey), 'cacheOptions.getKey'],
  ])
}

/** Fills what a feature leaves open, and fails where it leaves out what has no default. */
export function completeOptions<Item>(given: ReduxObservableItemOptions<Item>): ItemSettings<Item> {
  const options = {
    ...fillAbsent(given, BASE_OPTIONS),
    itemFactory: given.itemFactory ?? buildItemFactory(given),
    syncItemFactory: given.syncItemFactory ?? buildSyncItemFactory(given),
    deleteFactory: given.deleteFactory ?? buildDeleteFactory(given),
    cacheOptions: given.cacheOptions ? fillAbsent(given.cacheOptions, BASE_CACHE_OPTIONS) : null,
  } as ItemSettings<Item>
  validateOptions(options)
  return options
}
