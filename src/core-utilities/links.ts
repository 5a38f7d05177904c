import { isRecord } from './is-record'
/** The reference from one record to another; both parts are null where a field holds no link. */
export interface RecordLink {
  id: string | null
  collection: string | null
}

/**
 * What these functions look at. A record of the store carries `id` and `collection`; an instance of
 * an entity class carries `$id` and its class.
 */
interface AnyRecord {
  id?: string
  $id?: string
  tempId?: string | null
  collection?: string
  $class?: { COLLECTION: string }
  $getLink?(field: string): RecordLink
}

const toRecord = (value: unknown) => (value ? (value as AnyRecord) : null)

export function getId(value: unknown) {
  const record = toRecord(value)
  return record && (record.id || record.$id)
}

/** What a record is listed under: while it is being created, its temporary key. */
export function getKey(value: unknown) {
  const record = toRecord(value)
  return record && Object.hasOwn(record, 'tempId') ? record.tempId : getId(record)
}

export function getCollection(value: unknown) {
  const record = toRecord(value)
  return record && (record.$class ? record.$class.COLLECTION : record.collection)
}

/** The link that a field holds: for a plain record the very object, not a copy. */
export function getLink(record: unknown, field: string): RecordLink | null {
  if (!isRecord(record)) return null
  const { $getLink } = record as AnyRecord
  if (typeof $getLink === 'function') return $getLink.call(record, field)
  const link = (record as Record<string, unknown>)[field]
  if (isRecord<RecordLink>(link)) return link
  return { id: null, collection: null }
}

export const getLinkId = (record: unknown, field: string) => getLink(record, field)?.id ?? null

/** The display text: of a plain record a member, or what a function makes of it. */
export function getAsString<Item>(
  record: Item,
  text: string | null | ((record: Item) => string) = 'name',
): string | null {
  if (!record) return null
  if ((record as AnyRecord).$class) return String(record)
  if (typeof text === 'function') return text(record)
  return typeof text === 'string' ? ((record as Record<string, string>)[text] ?? null) : null
}

export const getAsLink = (record: unknown) =>
  record ? { id: getId(record), collection: getCollection(record) } : null
