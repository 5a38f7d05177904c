/*
 * Creates, changes, deletes and shows the records of any collection, guided by what the collection
 * declares. Changes to a stored record first pass through demand, which loads it and tests the
 * caller's right. What is to be written is built from checked fields, and creating or changing
 * fields tests the right once more on the result. The show functions turn stored records into the
 * form that clients receive.
 */
import { createHash } from 'node:crypto'
import { pushId } from '../data/push-id'
import { type Branch, isBranch, toValue } from '../data/value'
import type { Collection, Context, Input, Link } from './feature'
import { assertComplete, readFields, showFields, startValues } from './fields'
import { linkIn, linkTo, pathTo } from './links'
import { denied, invalid, notFound } from './service-error'

type Rights = keyof Collection['rights']

export function collectionOf({ model }: Context, name: unknown): Collection {
  const collection = model.collections.get(String(name))
  if (!collection) throw notFound('There is no such collection.')
  return collection
}

/** A stored record that the caller has the given right to. */
export function demand(context: Context, link: Link, right: Rights): Branch {
  // A missing record is reported as not found before any right is tested, so the tests can rely on
  // a branch.
  const record = context.store.read(pathTo(link))
  const { rights } = collectionOf(context, link.collection)
  if (!isBranch(record)) throw notFound()
  if (!rights[right](context, record, link.id)) throw denied()
  return record
}

export function createRecord(
  context: Context,
  collection: Collection,
  input: Input,
  id = pushId(),
) {
  const now = Date.now()
  // The order matters: the input overrides the start values, and the last three fields override
  // the input, so nobody can choose the creator or the dates.
  const record = {
    ...startValues(collection),
    ...readFields(collection, input),
    createdBy: linkTo('users', context.uid),
    dateCreated: now,
    lastUpdated: now,
  }
  assertComplete(collection, record)
  const stored = toValue(record)
  // The right is tested on the record as it would be stored, since there is none in the store yet.
  if (!isBranch(stored) || !collection.rights.create(context, stored, id)) throw denied()
  // The record is written before afterCreate runs, so that the hook finds it in the store; the
  // transaction holds both together.
  context.store.transaction(() => {
    context.store.write([[`${collection.name}/${id}`, stored]])
    collection.afterCreate?.(context, id, input)
  })
  return id
}

export function changeRecord(context: Context, collection: Collection, id: string, input: Input) {
  const link = linkTo(collection.name, id)
  const before = demand(context, link, 'update')
  // Lasting fields are dropped without an error, so a client may send a whole record back and they
  // keep their values.
  const changes = Object.entries(readFields(collection, input)).filter(
    ([field]) => !collection.fields[field]?.isLasting,
  )
  const after = toValue({
    ...before,
    ...Object.fromEntries(changes),
    lastUpdated: Date.now(),
  })
  // Tested a second time, now on the changed record: the right to the old state does not cover a
  // change that would put the record where the caller has no right to it.
  if (!isBranch(after) || !collection.rights.update(context, after, id)) throw denied()
  context.store.write([[pathTo(link), after]])
}

const DONE = 'complete'
const CANCELLED = 'cancelled'

export function changeStatus(context: Context, collection: Collection, id: string, input: Input) {
  const { status, comment } = input
  // A collection without statuses refuses every status.
  if (typeof status !== 'string' || !collection.statuses?.includes(status))
    throw invalid(`"${status}" is no status of ${collection.name}.`)
  const link = linkTo(collection.name, id)
  const before = demand(context, link, 'update')
  const now = Date.now()
  const since = (state: string, name: string) => ({
    [`${name}On`]: status === state ? now : null,
    [`${name}By`]: status === state ? context.uid : null,
  })
  // With "complete", completedOn and completedBy are set and both cancelled fields become null.
  // Any other status clears the completed pair, so reopening a record leaves no old marks.
  const marks = { ...since(DONE, 'completed'), ...since(CANCELLED, 'cancelled') }
  // The record and the entry in its history go into one write and carry the same time.
  context.store.write([
    [pathTo(link), { ...before, ...marks, status, lastUpdated: now }],
    [
      `${collection.name}-meta/${id}/status-changes/${pushId()}`,
      { status, comment: typeof comment === 'string' ? comment : null, by: context.uid, date: now },
    ],
  ])
}

export function deleteRecord(context: Context, link: Link) {
  demand(context, link, 'delete')
  context.store.write([[pathTo(link), null]])
}

/** The REST form of a record. The tag changes whenever anything in it does. */
export function showRecord(context: Context, { id, collection: name }: Link, record: Branch) {
  const collection = collectionOf(context, name)
  // The view may override stored fields, but id and collection come last and override both.
  const shown = {
    ...showFields(collection, record),
    ...collection.view?.(context, record, id),
    id,
    collection: name,
  }
  // The tag covers the shown form, not the stored one: a view that depends on the caller gives
  // different tags for the same record.
  const ETag = createHash('sha1').update(JSON.stringify(shown)).digest('base64url')
  return { ...shown, ETag }
}

/** The REST form of the record that a link names, for lists that show more than its id. */
export function showLinked(context: Context, record: Branch, field: string) {
  const link = linkIn(record, field)
  const linked = link && context.store.read(pathTo(link))
  // A missing link, a missing record and one that the caller may not read all give undefined, so
  // the answer does not tell them apart.
  if (!isBranch(linked)) return undefined
  const collection = collectionOf(context, link?.collection)
  if (!collection.rights.read(context, linked, String(link?.id))) return undefined
  // Neither the view nor a tag is added here, and the link's own fields override those of the
  // record.
  return { ...showFields(collection, linked), ...link }
}
