import { isRecord } from '~/core-utilities/is-record'
import { toObject } from '~/core-utilities/lists'
import type { HttpResponse } from '~/platform/http-client'
import type { ItemChanges, ItemMap, ListItem } from './list-state'

/** One page of a list. */
export interface ListResult<Item> {
  hasMore: boolean
  list: ItemMap<Item>
  /** How many items the page holds. */
  size: number
  total: number
}

export interface ListSyncResult<Item> {
  hasMore: boolean
  list: ItemChanges<Item>
  total: number
}

type Answer = Pick<HttpResponse, 'response' | 'responseType'>

interface Body<List> {
  list: List
  hasMore: boolean
  total: number
}

const readBody = ({ response, responseType }: Answer) =>
  responseType === 'json' && isRecord(response) ? (response as Partial<Body<unknown>>) : null

export const defaultParseList = <Item>(items: ListItem<Item>[]): ItemMap<Item> =>
  items.reduce<ItemMap<Item>>(toObject, {})

/** Anything but a page reads as an empty last one. */
export function parseListResult<Item>(
  answer: Answer,
  parseList: (items: ListItem<Item>[]) => ItemMap<Item> = defaultParseList,
): ListResult<Item> {
  const body = readBody(answer)
  if (!Array.isArray(body?.list)) return { hasMore: false, list: {}, size: 0, total: 0 }
  const { hasMore, list, total } = body as Body<ListItem<Item>[]>
  return { hasMore, list: parseList(list), size: list.length, total }
}

export function parseListSyncResult<Item>(
  answer: Answer,
  parseSyncList: (items: ItemChanges<Item>) => ItemChanges<Item> = (items) => items,
): ListSyncResult<Item> {
  const body = readBody(answer)
  if (typeof body?.list !== 'object' || body.list === null)
    return { hasMore: false, list: {}, total: 0 }
  const { hasMore, list, total } = body as Body<ItemChanges<Item>>
  return { hasMore, list: parseSyncList(list), total }
}

/**
 * Passes an answer on, unless its body could not be read, as that of a proxy's page: the parsers
 * would take it for an empty list.
 */
export function requireBody<Response extends Answer>(answer: Response) {
  if (answer.response === null) throw new Error('The server sent no list.')
  return answer
}
