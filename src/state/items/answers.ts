/*
 * Turns a server's answer into a record or null; the refresh parser settles status 304 by itself
 * and hands other answers to the parser of whole records.
 */
import { isRecord } from '~/core-utilities/is-record'
import type { HttpResponse } from '~/platform/http-client'

export interface ItemResult<Item> {
  item: Item | null
}

export interface ItemSyncResult<Item> {
  hasChange: boolean
  item?: Item | null
}

type Answer = Pick<HttpResponse, 'status' | 'response' | 'responseType'>

export const defaultParseItem = <Item>(item: Item) => item

export function parseItemResult<Item>(
  { response, responseType }: Answer,
  parseItem: (item: Item) => Item = defaultParseItem,
): ItemResult<Item> {
  // A body that is not JSON, a null body and an `item` that fails `isRecord` end as null, so
  // `parseItem` is not called for them.
  const item = responseType === 'json' ? (response as ItemResult<Item> | null)?.item : null
  return { item: isRecord(item) ? parseItem(item) : null }
}

/** An answer without a record says that there is none any more. */
export const parseItemSyncResult = <Item>(
  answer: Answer,
  parseSyncItem?: (item: Item) => Item,
): ItemSyncResult<Item> =>
  answer.status === 304
    ? { hasChange: false }
    : { hasChange: true, ...parseItemResult(answer, parseSyncItem) }
