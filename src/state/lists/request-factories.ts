/*
 * Forms the addresses and request factories for loading a page of a list, syncing a page and
 * sending a single model. The two page calls share one query string, while the model's address has
 * none. Pages are read with GET and the other two go out as POST; the sync alone sets its own
 * timeout.
 */
import { idPath } from '~/core-utilities/id-path'
import { HttpMethod } from '~/state/enums'
import { buildRestFactory, type RestOptions } from '~/state/syncing/rest-factory'
import { type FilterSettings, getPageFilterParams } from './filter-data'
import type { ListPath, ListSettings } from './list-options'
import type { FilterData } from './list-state'

/** On a line that died without a word, no answer ever comes, and the next sync waits for this one. */
const LONGEST_SYNC = 120_000

export interface ListPageRequest<FilterOptions = object> {
  parentId?: string | null
  /** Counted from 0. */
  currentPage: number
  /**
   * When absent, the page size of the list's options is used.
   */
  pageSize?: number
  filterData: FilterData<FilterOptions>
}

/**
 * The size is required here, so the fallback to the options does not come into play for a sync.
 */
export interface ListSyncPageRequest<FilterOptions = object>
  extends ListPageRequest<FilterOptions> {
  pageSize: number
  body: { list: Record<string, string> }
}

export interface SyncModelRequest {
  parentId?: string | null
  body: object
}

/**
 * A fixed path is used as it is. A function gets the parent's id by way of `idPath`, or an empty
 * text when there is no parent.
 */
const pathFor = (path: ListPath | undefined, { parentId }: { parentId?: string | null }) =>
  typeof path === 'function' ? path(parentId ? idPath(parentId) : '') : path

/** What the calls of a list are formed from; read when one is sent. */
type RequestSettings<FilterOptions> = Pick<
  ListSettings<never, FilterOptions>,
  | keyof RestOptions
  | keyof FilterSettings
  | 'serializeFilterOptions'
  | 'serializeSortOptions'
  | 'listPath'
  | 'listSyncPath'
  | 'syncModelPath'
  | 'listParams'
  | 'pageSize'
>

/**
 * The parts are joined without a separator, so each one after the first has to bring its own
 * ampersand, the filter part included. Page 0 with a size of 500 and nothing else gives
 * `page=0&pageSize=500`; empty parts drop out.
 */
export const getQueryParams = <FilterOptions>(
  options: RequestSettings<FilterOptions>,
  request: ListPageRequest<FilterOptions>,
) =>
  [
    `page=${request.currentPage}`,
    `&pageSize=${request.pageSize ?? options.pageSize}`,
    options.listParams && `&${options.listParams}`,
    getPageFilterParams(options, request),
  ]
    .filter(Boolean)
    .join('')

export const getListUrl =
  <FilterOptions>(options: RequestSettings<FilterOptions>) =>
  (request: ListPageRequest<FilterOptions>) =>
    `${options.baseApiUrl}/${pathFor(options.listPath, request)}?${getQueryParams(options, request)}`

export const getListSyncUrl =
  <FilterOptions>(options: RequestSettings<FilterOptions>) =>
  (request: ListSyncPageRequest<FilterOptions>) =>
    `${options.baseApiUrl}/${pathFor(options.listSyncPath, request)}?${getQueryParams(options, request)}`

type ModelSettings = Pick<ListSettings<never>, keyof RestOptions | 'syncModelPath'>

/**
 * Needs only the parent id of the request; the body plays no part in the address.
 */
export const getSyncModelUrl = (options: ModelSettings) => (request: SyncModelRequest) =>
  `${options.baseApiUrl}/${pathFor(options.syncModelPath, request)}`

export const buildPageFactory = <FilterOptions>(options: RequestSettings<FilterOptions>) =>
  buildRestFactory(options, HttpMethod.GET, getListUrl(options))

export const buildSyncListFactory = <FilterOptions>(options: RequestSettings<FilterOptions>) =>
  buildRestFactory(options, HttpMethod.POST, getListSyncUrl(options), {
    requestTimeout: LONGEST_SYNC,
  })

export const buildSyncModelFactory = (options: ModelSettings) =>
  buildRestFactory(options, HttpMethod.POST, getSyncModelUrl(options))
