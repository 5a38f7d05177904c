import { pushId } from '../../data/push-id'
import { type Branch, isBranch } from '../../data/value'
import type { Context, FeedEvent, Link } from '../feature'
import { follow, keysIn, linkIn, linkTo, listPath, pathTo } from '../links'
import { readLinked } from '../rights/permissions'

/** How the app calls a record where it speaks of it; nothing once it is gone. */
export function nameOf({ model, store }: Context, link: Link) {
  const record = store.read(pathTo(link))
  if (!isBranch(record)) return null
  const name = model.collections.get(link.collection)?.nameOf?.(store, record) ?? record.name
  return String(name ?? '')
}

/** The same in feeds. */
export function fullNameOf(context: Context, link: Link) {
  const { model, store } = context
  const name = nameOf(context, link)
  const place = model.collections.get(link.collection)?.placeOf
  return name && place ? `${name} - ${place(store, store.read(pathTo(link)) as Branch)}` : name
}

/** A link as entries carry it: with the name of today, for the day when the record is gone. */
export const named = (context: Context, { id, collection }: Link) => ({
  id,
  collection,
  value: fullNameOf(context, { id, collection }),
})

/** Whoever is doing something now. */
export const doer = (context: Context) => named(context, linkTo('personnel', context.uid))

/** Those who made the record or something above it, got into it, or subscribed to it. */
function followersOf(context: Context, link: Link): string[] {
  const { model, store } = context
  const collection = model.collections.get(link.collection)
  const record = store.read(pathTo(link))
  if (!collection?.told || !isBranch(record)) return []
  const above = collection.partOf && follow(collection, record, collection.partOf)
  return [
    linkIn(record, 'createdBy')?.id ?? '',
    ...['members', 'subscribers'].flatMap((list) => keysIn(store.read(listPath(link, list)))),
    ...(above ? followersOf(context, above) : []),
  ]
}

/** The users who follow a record and may see it. */
export const feedsOfFollowers = (context: Context, item: Link) =>
  [...new Set(followersOf(context, item))]
    .filter((uid) => readLinked({ ...context, uid }, item) !== null)
    .map((uid) => linkTo('users', uid))

/**
 * Writes what has happened to a record into activity feeds: by default its own, and those of the users
 * who follow it and may see it.
 */
export function tell(
  context: Context,
  { feedable, feedTarget, ...event }: FeedEvent,
  feeds = [feedable, ...feedsOfFollowers(context, feedable)],
) {
  const id = pushId()
  const entry = {
    ...event,
    feedable: named(context, feedable),
    feedTarget: feedTarget ? named(context, feedTarget) : true,
    date: Date.now(),
  }
  context.store.write(feeds.map((owner) => [`${listPath(owner, 'feed')}/${id}`, entry]))
}
