/** The names by which features declare and use their lists and records. */
export { makeActionCreator } from './action'
export {
  getSyncStatus,
  HttpMethod,
  SortMethod,
  SyncStatus,
  serverValForSortMethod,
  syncInProgress,
  ViewMode,
  viewModeFromErrorStatus,
} from './enums'
export { getItemFromState } from './items/item-state'
export { ReduxItem } from './items/redux-item'
export { applyAutoFilter } from './lists/auto-filter'
export { isVisibleItem, listToArray, removeInvisible } from './lists/displayed-list'
export {
  getFilterDataFromListState,
  getPageFilterParams,
  serializeFilterOptions,
  serializeSortOptions,
} from './lists/filter-data'
export { ReduxList } from './lists/redux-list'
export { AjaxFactory } from './requests/ajax-factory'
export { expoBackoff } from './syncing/back-off'
export { epicErrorHandler } from './syncing/epic-guard'
