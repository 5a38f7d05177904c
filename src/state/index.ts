/**
 * The one door through which features declare their lists and records, and show them:
 *
 *   const siteList = new ReduxList<Site>({ ...BASE_REDUX_LIST_OPTIONS, prefix, getState, listPath, … })
 *   const SiteList = ReduxListStreamedContainer(SiteRows, siteList)
 *
 * The feature's record takes `siteList.reducers.reducer` and `siteList.epics.epics`. The list runs
 * while `<SiteList parentId={…} />` is on screen.
 */

export { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
export { makeActionCreator } from './action'
export { BASE_REDUX_LIST_OPTIONS } from './base-options'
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
export { ReduxListFilterStreamedContainer, ReduxListStreamedContainer } from './lists/containers'
export { applyDefaultReduxListComponentOptions } from './lists/containers/component-options'
export { createReduxList, type ListProps } from './lists/containers/create-redux-list'
export { FilterModalOptions } from './lists/containers/filter-modal-options'
export {
  buildFilterData$,
  buildFilterModalOptions$,
  buildTotalProps$,
  createFilteredReduxList,
  type FilterProps,
} from './lists/containers/filtered-redux-list'
export { isVisibleItem, listToArray, removeInvisible } from './lists/displayed-list'
export {
  getFilterDataFromListState,
  getPageFilterParams,
  serializeFilterOptions,
  serializeSortOptions,
} from './lists/filter-data'
export type {
  ListItem,
  ReduxListSortOptions,
  ReduxObservableListState,
} from './lists/list-state'
export { ReduxList } from './lists/redux-list'
export { AjaxFactory } from './requests/ajax-factory'
export { expoBackoff } from './syncing/back-off'
