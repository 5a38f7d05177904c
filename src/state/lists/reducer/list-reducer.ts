/*
 * Turns a list's actions and settings into its reducer, put together from filtering, merging and
 * sync status parts. initList and told records are handled first; other actions must pass the
 * parent check, then run through the cases for the whole slice and after that through those for
 * deletions in its item map. Server items, syncs and told records share mergeItems, so the same
 * merge rules hold for them. A deletion step that changes nothing hands back the map that it was
 * given, and the reducer relies on this to keep the slice's identity.
 */
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { isErrorViewMode, ViewMode } from '~/state/enums'
import type {
  InitListPayload,
  LoadSuccessPayload,
  ReduxObservableActionMeta,
  ReduxObservableListActions,
} from '~/state/lists/list-actions'
import type { ListSettings } from '~/state/lists/list-options'
import type {
  FilterData,
  ItemMap,
  ListItemMarks,
  ReduxObservableListState,
} from '~/state/lists/list-state'
import { mergeTold, type ToldRecord, tellRecord } from '~/state/told-record'
import { buildFiltering, withoutPageRequest } from './filtering'
import { buildInitialState } from './initial-state'
import { buildMerging } from './merging'
import {
  buildSyncStatusReducer,
  updateSyncStatusUpdatesReducer,
  updatesReducer,
} from './sync-status'

/**
 * Derived from the function, so that a part added to its result is typed without a second
 * declaration.
 */
export type ReduxObservableListReducers<Item, FilterOptions = object> = ReturnType<
  typeof buildListReducer<Item, FilterOptions>
>

/** The counters of the view that is shown, filtered or not. */
const countsOf = (isFiltered: boolean, hasMore: boolean, total: number) =>
  isFiltered ? { filteredHasMore: hasMore, filteredTotal: total } : { hasMore, total }

/**
 * The reducer of one list, and the parts that features build their own reducers from. An action for
 * another parent than the slice's, such as a late answer, leaves the very same slice.
 */
export function buildListReducer<Item, FilterOptions>(
  actions: ReduxObservableListActions<Item, FilterOptions>,
  options: ListSettings<Item, FilterOptions>,
) {
  type State = ReduxObservableListState<Item, FilterOptions>
  type Items = ItemMap<Item>
  const { hasParentId, logger } = options
  const initialState = buildInitialState(options)
  const { applyFilter, isVisible, readFilterData, storeFilterData, updateVisibility } =
    buildFiltering(options)
  const mergeItems = buildMerging(options, isVisible)
  const { getListId, updateSyncStatus } = buildSyncStatusReducer(options)

  // A list without a parent takes every action; one with a parent refuses an action that has no
  // meta.
  const hasValidParentId = (state: State, { meta }: ReduxAction) =>
    !hasParentId ||
    (Boolean(meta) && (meta as ReduxObservableActionMeta).parentId === state.parentId)

  const initialise = (state: State, payload: InitListPayload<FilterOptions>): State => {
    const { parentId } = payload
    // init is checked too, because a fresh slice has parentId null, and going from null to p1 is
    // no move.
    const isMoved = hasParentId && state.init && state.parentId !== parentId
    if (isMoved)
      logger.error(
        { parentId },
        'redux-observable-list reducer initList called with new parentId without destroyList first.',
      )
    const from = isMoved ? initialState : state
    // Starting again under the same parent keeps items, pages and mode, except that LOADING_MORE
    // ends with the request given up. Only an unstarted slice gets LOADING.
    const next = {
      ...withoutPageRequest(from),
      ...(hasParentId && { parentId }),
      ...(!from.init && { init: true, mode: ViewMode.LOADING, err: null }),
    }
    const filterData = readFilterData(next, payload)
    return filterData.filter || filterData.filterOptions ? storeFilterData(next, filterData) : next
  }

  // An id that the map lacks gives back the same map, so a late answer adds no empty item.
  const mark = (items: Items, id: string, marks: ListItemMarks): Items => {
    const item = items[id]
    return item ? { ...items, [id]: { ...item, ...marks } } : items
  }

  const reduceDeletions = reduceCases<Items>([
    on(actions.deleteItem, (items, { id }) => mark(items, id, { isDeleting: true })),
    on(actions.deleteItemError, (items, { id, err }) =>
      mark(items, id, { isDeleting: false, deleteItemError: err }),
    ),
    on(actions.deleteItemSuccess, (items, { id }) => {
      const { [id]: deleted, ...others } = items
      return deleted ? (others as Items) : items
    }),
  ])

  // For features that reduce the item map by itself: it knows the filter and the deletions, and
  // leaves the parent check to its caller.
  const listReducer = (
    items: Items = initialState.list,
    action: ReduxAction,
    filterData: FilterData<FilterOptions>,
  ): Items =>
    action.type === actions.applyFilter.TYPE
      ? updateVisibility(items, filterData)
      : reduceDeletions(items, action)

  const reduceAddressed = reduceCases<State>([
    on(actions.hydrateList, (_state, cached) => cached),
    on(actions.loadSuccess, mergeItems),
    on(actions.loadPage, (state) => ({
      ...state,
      mode: Object.keys(state.list).length === 0 ? ViewMode.LOADING : ViewMode.LOADING_MORE,
      isLoadingPage: true,
      trouble: undefined,
    })),
    on(actions.loadPageDelay, (state, { mode }) => ({ ...state, trouble: mode })),
    on(actions.retryPage, (state) => ({ ...state, trouble: undefined })),
    on(actions.loadPageSuccess, (state, { hasMore, currentPage, total }) => ({
      ...state,
      mode: ViewMode.SUCCESS,
      err: null,
      isLoadingPage: false,
      trouble: undefined,
      ...countsOf(state.isFiltered, hasMore, total),
      [state.isFiltered ? 'currentFilteredPage' : 'currentPage']: currentPage + 1,
    })),
    on(actions.loadPageError, (state, { err, mode }) => ({
      ...state,
      mode,
      err,
      isLoadingPage: false,
      trouble: undefined,
    })),
    on(actions.syncListSuccess, (state, payload) => {
      const { isFiltered, currentPage, hasMore, total } = payload
      // The view was switched between the request and its answer, so neither items nor counts fit.
      if (isFiltered !== state.isFiltered) return state
      // Counts are taken only for the page that the sync was asked for: asked at page 1 and
      // answered at page 2, it still brings items, but hasMore and total stay.
      const page = isFiltered ? state.currentFilteredPage : state.currentPage
      const isSettled = state.mode !== ViewMode.LOADING && !isErrorViewMode(state.mode)
      return {
        ...mergeItems(state, payload),
        ...(page === currentPage && countsOf(isFiltered, hasMore, total)),
        mode: isSettled ? state.mode : ViewMode.SUCCESS,
        trouble: undefined,
      }
    }),
    on(actions.applyFilter, applyFilter),
    on(actions.destroyList, () => initialState),
    on(actions.updateSyncStatus, updateSyncStatus),
  ])

  // Updates a held item alone; a told record never adds one to the list.
  const takeTold = (state: State, told: ToldRecord): State => {
    const held = state.list[told.id]
    return held ? mergeItems(state, { list: { [told.id]: mergeTold(held, told) } }) : state
  }

  const reducer = (state: State = initialState, action: ReduxAction): State => {
    // initList goes before the parent check, which would refuse it, as it brings the parentId that
    // the slice does not have yet.
    if (action.type === actions.initList.TYPE)
      return initialise(state, action.payload as InitListPayload<FilterOptions>)
    if (action.type === tellRecord.TYPE) return takeTold(state, action.payload as ToldRecord)
    if (!hasValidParentId(state, action)) return state
    const next = reduceAddressed(state, action)
    // The cases above have no entry for the deletion actions, so those take effect here; an
    // unchanged map means that next is returned as it is.
    const list = reduceDeletions(next.list, action)
    if (list === next.list) return next
    // A filter may have hidden what was about to go, and now stays.
    const hasFailed = action.type === actions.deleteItemError.TYPE && next.isFiltered
    return { ...next, list: hasFailed ? updateVisibility(list, next) : list }
  }

  // The loadSuccess step alone, parent check included, for reducers built from these parts.
  const loadSuccessReducer = (
    state: State,
    action: ReduxAction<LoadSuccessPayload<Item>>,
  ): State => (hasValidParentId(state, action) ? mergeItems(state, action.payload) : state)

  return {
    initialState,
    reducer,
    listReducer,
    loadSuccessReducer,
    updateVisibility,
    getListId,
    updatesReducer,
    updateSyncStatusUpdatesReducer,
    hasValidParentId,
  }
}
