import { createHash } from 'node:crypto'
import type { Branch } from '../../data/value'
import type { Context, Link } from '../feature'
import { linkIn } from '../links'
import { readLinked } from '../rights/permissions'
import { showFields } from './fields'
import { collectionOf } from './find-record'
import { settableStatuses } from './statuses'

/** Devices name the tags of all that they hold, often thousands: these tell two versions apart. */
const TAG_LENGTH = 8

/** The REST form of a record. The tag changes whenever anything in it does. */
export function showRecord(context: Context, { id, collection: name }: Link, record: Branch) {
  const collection = collectionOf(context, name)
  const shown = {
    ...showFields(collection, record),
    ...(collection.statuses && {
      validStatuses: settableStatuses(context, collection, record, id),
    }),
    ...collection.view?.(context, record, id),
    id,
    collection: name,
  }
  const digest = createHash('sha1').update(JSON.stringify(shown)).digest('base64url')
  return { ...shown, ETag: digest.slice(0, TAG_LENGTH) }
}

/** The REST form of the record that a link names, for lists that show more than its id. */
export function showLinked(context: Context, record: Branch, field: string) {
  const link = linkIn(record, field)
  const linked = readLinked(context, link)
  return link && linked
    ? { ...showFields(collectionOf(context, link.collection), linked), ...link }
    : undefined
}
