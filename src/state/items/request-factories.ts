/*
 * Builds the requests that read one record: a plain GET, and one to the sync path that names the
 * version already held. Both get their URL from the same builder and differ in path and headers.
 */
import { idPath } from '~/core-utilities/id-path'
import { HttpMethod } from '~/state/enums'
import { buildRestFactory, type RestOptions } from '~/state/syncing/rest-factory'

export interface ItemRequest {
  id: string
}

export interface ItemSyncRequest extends ItemRequest {
  headers: { ETag: string }
}

interface ItemRequestOptions extends RestOptions {
  itemPath: (id: string) => string
  itemSyncPath: (id: string) => string
  itemParams?: string
}

/**
 * The id passes through idPath before the feature's path function sees it. Give itemParams without
 * a question mark: "a=1" ends the URL in "?a=1", while an empty or absent value adds nothing.
 */
const buildUrl =
  ({ baseApiUrl, itemParams }: ItemRequestOptions, path: (id: string) => string) =>
  ({ id }: ItemRequest) =>
    `${baseApiUrl}/${path(idPath(id))}${itemParams ? `?${itemParams}` : ''}`

export const getItemUrl = (options: ItemRequestOptions) => buildUrl(options, options.itemPath)

export const getItemSyncUrl = (options: ItemRequestOptions) =>
  buildUrl(options, options.itemSyncPath)

export const buildItemFactory = (options: ItemRequestOptions) =>
  buildRestFactory<ItemRequest>(options, HttpMethod.GET, getItemUrl(options))

/** Asks for the record only if it is another version than the one held. */
export const buildSyncItemFactory = (options: ItemRequestOptions) =>
  buildRestFactory<ItemSyncRequest>(options, HttpMethod.GET, getItemSyncUrl(options), {
    // Spread first, so that the request's own ETag wins over one already among the headers.
    modifyHeaders: (headers, request) => ({ ...headers, ETag: request.headers.ETag }),
  })
