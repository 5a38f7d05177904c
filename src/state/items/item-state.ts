import type { ReduxAction, ReduxActionCreator } from '~/state/action'
import type { ViewMode } from '~/state/enums'
import { buildCreators } from '~/state/syncing/actions'

/** What the library reads of a record, and the marks that it sets on it. */
export interface ItemMarks {
  /** The server's version of the record, sent back when it is refreshed. */
  ETag?: string
  isDeleting?: boolean
  deleteItemError?: unknown
}

/** The slice of one observed record. */
export interface ReduxObservableItemState<Item = object> {
  /** A record is being observed. */
  init: boolean
  mode: ViewMode
  id: string | null
  err: unknown
  /** Why the record that was asked for is late, while it is tried again. */
  trouble?: ViewMode
  /** Absent until the first record arrives. */
  item?: Item & ItemMarks
  /** Only where records can be deleted. */
  isDeleting?: boolean
}

/** The record that an action is addressed to; one for another record changes nothing. */
export interface ItemMeta {
  id: string | null
}

export interface InitItemPayload<Item> {
  id: string
  /** A copy that the client already holds, shown until the server's arrives. */
  existingItem?: Item | null
  /** What a list on the device knew of it, shown where the device has no copy of the record itself. */
  listedItem?: Item | null
}

export interface ItemPayload<Item> {
  item: Item & ItemMarks
}

interface ItemFailure {
  err: unknown
  mode: ViewMode
}

type Creator<Payload> = ReduxActionCreator<Payload, ItemMeta>

export interface ReduxObservableItemActions<Item> {
  initItem: Creator<InitItemPayload<Item>>
  hydrateState: Creator<ReduxObservableItemState<Item>>
  loadItemSuccess: Creator<ItemPayload<Item>>
  loadItemError: Creator<ItemFailure>
  /** A try has failed, and the next one is to follow. */
  loadItemDelay: Creator<ItemFailure>
  /** The next one is to follow now. */
  retryItem: Creator<object>
  syncItemSuccess: Creator<ItemPayload<Item>>
  destroyItem: Creator<object>
  deleteItem: Creator<object>
  deleteItemSuccess: Creator<object>
  deleteItemError: Creator<ItemFailure>
}

export type InitItemAction<Item> = ReduxAction<InitItemPayload<Item>, ItemMeta>

export const buildActions = <Item>({ prefix }: { prefix: string }) =>
  buildCreators<ReduxObservableItemActions<Item>>(prefix, {
    initItem: 'INIT_ITEM',
    hydrateState: 'HYDRATE_ITEM_STATE',
    loadItemSuccess: 'LOAD_ITEM_SUCCESS',
    loadItemError: 'LOAD_ITEM_ERROR',
    loadItemDelay: 'LOAD_ITEM_DELAY',
    retryItem: 'RETRY_ITEM',
    syncItemSuccess: 'SYNC_ITEM_SUCCESS',
    destroyItem: 'DESTROY_ITEM',
    deleteItem: 'DELETE_ITEM',
    deleteItemSuccess: 'DELETE_ITEM_SUCCESS',
    deleteItemError: 'DELETE_ITEM_ERROR',
  })

export const getItemFromState = <Item>(state?: ReduxObservableItemState<Item> | null) => state?.item
