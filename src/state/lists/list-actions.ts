import type { ReduxActionCreator } from '~/state/action'
import type { SyncStatus, ViewMode } from '~/state/enums'
import { buildCreators } from '~/state/syncing/actions'
import type { FilterData, ItemChanges, ListItem, ReduxObservableListState } from './list-state'

/** The record that the list belongs to; an action for another one changes nothing. */
export interface ReduxObservableActionMeta {
  parentId?: string | null
}

export interface InitListPayload<FilterOptions = object> extends FilterData<FilterOptions> {
  parentId?: string
  /** The list as it was left: it goes on from there. With null not even the device's copy counts. */
  kept?: ReduxObservableListState<unknown, FilterOptions> | null
}

export interface LoadSuccessPayload<Item> {
  list: ItemChanges<Item>
}

export interface LoadPageSuccessPayload {
  hasMore: boolean
  /** The page that was asked for. */
  currentPage: number
  total: number
}

export interface LoadPageError {
  err: unknown
  mode: ViewMode
}

/** `isFiltered` and `currentPage` are those of the moment when the sync was asked for. */
export interface SyncListSuccessPayload<Item>
  extends LoadSuccessPayload<Item>,
    LoadPageSuccessPayload {
  isFiltered: boolean
}

/** The id, and whatever the path of the delete request is made of. */
export interface DeleteItemPayload {
  id: string
  collection?: string
  /** What messages call the item. */
  label?: string
}

export interface DeleteItemErrorPayload extends LoadPageError {
  id: string
  label?: string
}

export interface UpdateSyncStatusPayload<Item> {
  id?: string
  requestId?: string
  syncStatus: SyncStatus
  /** When the attempt started, in milliseconds. */
  syncTime: number
  /** The server's record, after a success. */
  model?: ListItem<Item> | null
  /** Why the server has refused it for good. */
  err?: unknown
}

type Creator<Payload> = ReduxActionCreator<Payload, ReduxObservableActionMeta>

export interface ReduxObservableListActions<Item, FilterOptions = object> {
  initList: Creator<InitListPayload<FilterOptions>>
  hydrateList: Creator<ReduxObservableListState<Item, FilterOptions>>
  loadSuccess: Creator<LoadSuccessPayload<Item>>
  loadPage: Creator<FilterData<FilterOptions>>
  loadPageSuccess: Creator<LoadPageSuccessPayload>
  loadPageError: Creator<LoadPageError>
  /** A try has failed, and the next one is to follow. */
  loadPageDelay: Creator<LoadPageError>
  /** The next one is to follow now. */
  retryPage: Creator<object>
  syncListSuccess: Creator<SyncListSuccessPayload<Item>>
  applyFilter: Creator<FilterData<FilterOptions>>
  destroyList: Creator<object>
  deleteItem: Creator<DeleteItemPayload>
  deleteItemSuccess: Creator<{ id: string }>
  deleteItemError: Creator<DeleteItemErrorPayload>
  updateSyncStatus: Creator<UpdateSyncStatusPayload<Item>>
}

export const buildListActions = <Item, FilterOptions = object>({ prefix }: { prefix: string }) =>
  buildCreators<ReduxObservableListActions<Item, FilterOptions>>(prefix, {
    initList: 'INIT_LIST',
    hydrateList: 'HYDRATE_LIST',
    loadSuccess: 'LOAD_SUCCESS',
    loadPage: 'LOAD_PAGE',
    loadPageSuccess: 'LOAD_PAGE_SUCCESS',
    loadPageError: 'LOAD_PAGE_ERROR',
    loadPageDelay: 'LOAD_PAGE_DELAY',
    retryPage: 'RETRY_PAGE',
    syncListSuccess: 'SYNC_LIST_SUCCESS',
    applyFilter: 'AUTO_FILTER',
    destroyList: 'DESTROY_LIST',
    deleteItem: 'DELETE_ITEM',
    deleteItemSuccess: 'DELETE_ITEM_SUCCESS',
    deleteItemError: 'DELETE_ITEM_ERROR',
    updateSyncStatus: 'UPDATE_SYNC_STATUS',
  })
