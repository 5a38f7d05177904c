import { cutName } from '../../../src/core-utilities/file-names'
import { pushId } from '../../data/push-id'
import { type Branch, isBranch } from '../../data/value'
import type { Context, FeedEvent, Link, Told } from '../feature'
import { follow, inOrg, keysIn, linkIn, linkTo, listPath, pathTo } from '../links'
import { membersOf } from '../rights/membership'
import { holds, orgAround, readLinked } from '../rights/permissions'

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

/** A record, and all that it is part of, as far as feeds tell of them. */
function lineOf(context: Context, link: Link): { link: Link; record: Branch; told: Told }[] {
  const { model, store } = context
  const collection = model.collections.get(link.collection)
  const record = store.read(pathTo(link))
  if (!collection?.told || !isBranch(record)) return []
  const above = collection.partOf && follow(collection, record, collection.partOf)
  return [{ link, record, told: collection.told }, ...(above ? lineOf(context, above) : [])]
}

const feedsOf = (context: Context, users: string[], item: Link) =>
  [...new Set(users)]
    .filter((uid) => readLinked({ ...context, uid }, item) !== null)
    .map((uid) => linkTo('users', uid))

/** Those who made the record or something above it, got into it, or subscribed to it. */
const followersOf = (context: Context, item: Link) =>
  lineOf(context, item).flatMap(({ link, record }) => [
    linkIn(record, 'createdBy')?.id ?? '',
    ...['members', 'subscribers'].flatMap((list) =>
      keysIn(context.store.read(listPath(link, list))),
    ),
  ])

/** The users who follow a record and may see it. */
export const feedsOfFollowers = (context: Context, item: Link) =>
  feedsOf(context, followersOf(context, item), item)

/** Those who may approve what was handed in. */
function approversOf(context: Context, item: Link, record: Branch) {
  const collection = context.model.collections.get(item.collection)
  const approve = record.status === 'submitted' && collection?.statuses?.approved?.by
  if (!approve) return []
  return membersOf(context.store, inOrg(orgAround(context, item, record))).filter((uid) =>
    holds({ ...context, uid }, collection, approve, record, item.id),
  )
}

/** A new status concerns more than the followers: whoever does the work, and whoever is to look at it. */
export function feedsOfStatus(context: Context, item: Link, record: Branch) {
  const workers = lineOf(context, item).flatMap(
    ({ told, record }) => told.doneBy?.(context.store, record) ?? [],
  )
  // Whoever changed it knows.
  const concerned = [...workers, ...approversOf(context, item, record)].filter(
    (uid) => uid !== context.uid,
  )
  return feedsOf(context, [...followersOf(context, item), ...concerned], item)
}

/** Longer than any comment, which may stand in feeds alone. Records have all else as a whole. */
const LONGEST_TEXT = 10_000

/** Each feed has a text of its own, and there are as many as followers. */
const shorten = (value: unknown) =>
  typeof value === 'string' && value.length > LONGEST_TEXT
    ? `${cutName(value, LONGEST_TEXT)}…`
    : value

/**
 * Writes what has happened to a record into activity feeds: by default its own, and those of the users
 * who follow it and may see it.
 */
export function tell(
  context: Context,
  { feedable, feedTarget, data, ...event }: FeedEvent,
  feeds = [feedable, ...feedsOfFollowers(context, feedable)],
) {
  const id = pushId()
  const entry = {
    ...event,
    data: Object.fromEntries(Object.entries(data).map(([name, value]) => [name, shorten(value)])),
    feedable: named(context, feedable),
    feedTarget: feedTarget ? named(context, feedTarget) : true,
    date: Date.now(),
  }
  context.store.write(feeds.map((owner) => [`${listPath(owner, 'feed')}/${id}`, entry]))
}
