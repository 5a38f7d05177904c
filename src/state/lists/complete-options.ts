/*
 * Turns the options that a feature gives for a list into the full settings its other parts run on.
 * Defaults are filled in first, then the values that depend on them are derived, then the request
 * factories are built from both, and the result is checked last. A feature's own factory or path
 * takes precedence over the derived one.
 */
import { isRecoverable } from '~/core-utilities/failures'
import { SyncStatus } from '~/state/enums'
import { SYNC_PATH } from '~/state/requests/sync-paths'
import { buildDeleteFactory } from '~/state/syncing/deletion'
import { BASE_CACHE_OPTIONS } from '~/state/syncing/device-cache'
import {
  fillAbsent,
  isFunction,
  isObjectLike,
  isText,
  requireOptions,
} from '~/state/syncing/options'
import { defaultParseList, parseListResult, parseListSyncResult } from './answers'
import { listToArray } from './displayed-list'
import { isFilterDataDefault, serializeFilterOptions, serializeSortOptions } from './filter-data'
import type { ListPath, ListSettings, ReduxObservableListOptions } from './list-options'
import type { ListItemMarks } from './list-state'
import { buildPageFactory, buildSyncListFactory, buildSyncModelFactory } from './request-factories'

export const getSyncModelBody = <Item>(item: Item) => item

/** Whether a change made on the device still waits for the server. */
export const isProcessing = ({ syncStatus = SyncStatus.NONE }: ListItemMarks) =>
  syncStatus !== SyncStatus.NONE && syncStatus !== SyncStatus.SUCCESS

/**
 * Apart from hasParentId the switches are off, so a list that sets none of them passes the checks
 * below with just a listPath function and a syncNotifier.
 */
export const BASE_OPTIONS = {
  pageSize: 20,
  syncPageSize: 500,
  initialState: {},
  syncNotifierThrottle: 5000,
  syncFilterDebounce: 5000,
  syncModelAttemptThrottle: 1000,
  crossDomain: false,
  hasParentId: true,
  useAutoFilter: false,
  useFilterOptions: false,
  useSortOptions: false,
  useDelete: false,
  useSyncUpdates: false,
  canSyncCreate: false,
  isVisible: () => true,
  serializeFilterOptions,
  serializeSortOptions,
  listToArray,
  parseListResult,
  parseList: defaultParseList,
  parseListSyncResult,
  isRecoverable,
  getSyncModelBody,
  cacheOptions: null,
}

export function validateOptions<Item, FilterOptions>(options: ListSettings<Item, FilterOptions>) {
  const { cacheOptions, hasParentId, useDelete, useFilterOptions, useSortOptions, useSyncUpdates } =
    options
  // A list under a parent needs paths that are functions of the parent's id; one without takes
  // plain strings. As hasParentId is true by default, a string path also requires setting it to
  // false.
  const isPath = hasParentId ? isFunction : isText
  const kind = hasParentId ? 'function' : 'string'
  // Each pair holds a condition and the name to report when it is false. The form "!useX || check"
  // demands an option only while its switch is on: deleteItemPath, for one, may be absent until
  // useDelete is set.
  requireOptions('ReduxListEpics', [
    [!useFilterOptions || isObjectLike(options.defaultFilterOptions), 'defaultFilterOptions'],
    [!useSortOptions || isObjectLike(options.defaultSortOptions), 'defaultSortOptions'],
    [!useSortOptions || isFunction(options.applySortOptions), 'applySortOptions'],
    [!options.useFiltering || isFunction(options.isFilterDataDefault), 'isFilterDataDefault'],
    [isFunction(options.syncNotifier), 'syncNotifier'],
    [isPath(options.listPath), `${kind} listPath`],
    [isPath(options.listSyncPath), `${kind} listSyncPath`],
    [isFunction(options.parseListResult), 'parseListResult'],
    [isFunction(options.parseListSyncResult), 'parseListSyncResult'],
    [!useDelete || isFunction(options.deleteItemPath), 'deleteItemPath'],
    [!useSyncUpdates || isPath(options.syncModelPath), 'syncModelPath'],
    [!useSyncUpdates || Array.isArray(options.syncModelActionsTypes), 'syncModelActionsTypes'],
    [!cacheOptions || isObjectLike(cacheOptions.localForage), 'localForage instance'],
    [!cacheOptions || !hasParentId || isFunction(cacheOptions.getKey), 'cacheOptions.getKey'],
    [!cacheOptions || hasParentId || isText(cacheOptions.key), 'cacheOptions.key'],
  ])
}

/**
 * Keeps the kind of the list's path, function or string, so that the derived sync path meets the
 * same check as listPath.
 */
const syncPathOf = (listPath?: ListPath): ListPath =>
  typeof listPath === 'function'
    ? (parentId) => `${listPath(parentId)}/${SYNC_PATH}`
    : `${listPath}/${SYNC_PATH}`

/** Fills what a feature leaves open, and fails where it leaves out what has no default. */
export function completeOptions<Item, FilterOptions>(
  given: ReduxObservableListOptions<Item, FilterOptions>,
): ListSettings<Item, FilterOptions> {
  const base = fillAbsent(given, BASE_OPTIONS)
  // Reads the switches from base, where the defaults are already in. useFiltering follows from
  // three of them and replaces a given value: useAutoFilter alone makes it true. _hasSort is also
  // true for a list that has applySortOptions but leaves useSortOptions off.
  const options = {
    ...base,
    useFiltering: base.useAutoFilter || base.useFilterOptions || base.useSortOptions,
    isFilterDataDefault: given.isFilterDataDefault ?? isFilterDataDefault(base),
    listSyncPath: given.listSyncPath ?? syncPathOf(given.listPath),
    cacheOptions: given.cacheOptions && fillAbsent(given.cacheOptions, BASE_CACHE_OPTIONS),
    isProcessing: given.isProcessing ?? (base.useSyncUpdates ? isProcessing : undefined),
    _hasSort: base.useSortOptions || isFunction(base.applySortOptions),
  }
  // The builders get options and not given, since they may need derived values such as
  // listSyncPath. They run before the check, so one that throws on an absent option would hide the
  // message that names it.
  const settings = {
    ...options,
    pageFactory: given.pageFactory ?? buildPageFactory(options),
    syncListFactory: given.syncListFactory ?? buildSyncListFactory(options),
    deleteFactory: given.deleteFactory ?? buildDeleteFactory(options),
    syncModelFactory: given.syncModelFactory ?? buildSyncModelFactory(options),
  } as ListSettings<Item, FilterOptions>
  // Has to come last, because it also tests derived values, among them useFiltering and
  // listSyncPath.
  validateOptions(settings)
  return settings
}
