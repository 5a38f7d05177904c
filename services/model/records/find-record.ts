/*
 * Turns a collection name or a link that a caller gives into the thing itself, or throws. demand
 * looks up the collection first, so a link into an unknown one fails before the store is read.
 */
import { type Branch, isBranch } from '../../data/value'
import type { Collection, Context, Link, Rights } from '../feature'
import { readText } from '../input'
import { pathTo } from '../links'
import { isAllowed } from '../rights/permissions'
import { denied, notFound } from '../service-error'

export function collectionOf({ model }: Context, name: unknown): Collection {
  const collection = model.collections.get(readText(name))
  if (!collection) throw notFound('There is no such collection.')
  return collection
}

/** A stored record that the caller has the given right to. */
export function demand(context: Context, link: Link, right: keyof Rights): Branch {
  const collection = collectionOf(context, link.collection)
  const record = context.store.read(pathTo(link))
  // The right is judged by the record's content, so a missing record is refused first.
  if (!isBranch(record)) throw notFound()
  if (!isAllowed(context, collection, right, record, link.id)) throw denied()
  return record
}
