import { pushId } from '../../data/push-id'
import { type Branch, isBranch, isSame } from '../../data/value'
import type { Collection, Context, Input, Link } from '../feature'
import { tellCreation, tellDeletion, tellUpdate } from '../feeds/tell-changes'
import { parseRecord, readId } from '../input'
import { linkIn, linkTo, pathTo } from '../links'
import { demandOpen } from '../rights/permissions'
import { addFirstMember } from '../rights/private-access'
import { invalid, notFound } from '../service-error'
import { readFields } from './fields'
import { collectionOf, demand } from './find-record'
import { judge, type RecordChange } from './judge'

/** Only what differs, so that whoever watches one field hears of that field alone. */
const differences = (place: string, before: Branch, after: Branch) =>
  [...new Set([...Object.keys(before), ...Object.keys(after)])]
    .map((key) => [key, after[key] ?? null] as const)
    .filter(([key, value]) => !isSame(value, before[key] ?? null))
    .map(([key, value]) => [`${place}/${key}`, value] as const)

/** Writes a record, or deletes it, with all that follows from the request. */
function put(context: Context, change: RecordChange, input: Input) {
  const { collection, id } = change
  const { name, privacy, afterCreate, afterUpdate, beforeDelete } = collection
  const { store } = context
  const link = linkTo(name, id)
  store.transaction(() => {
    const after = judge(context, change)
    const stored = store.read(pathTo(link))
    if (isBranch(stored) && after) {
      const before = { ...stored }
      store.write(differences(pathTo(link), before, after))
      tellUpdate(context, link, before, after, input)
      afterUpdate?.(context, id, before, input)
    } else if (after) {
      store.write([[pathTo(link), after]])
      if (privacy) addFirstMember(context, link)
      tellCreation(context, link, after)
      afterCreate?.(context, id, input)
    } else if (isBranch(stored)) {
      beforeDelete?.(context, id)
      tellDeletion(context, link, stored)
      store.write([[pathTo(link), null]])
    }
  })
}

/** Writes a record as the caller wants it, or deletes it, if they may. */
export const writeRecord = (
  context: Context,
  collection: Collection,
  id: string,
  wanted: RecordChange['wanted'],
) => put(context, { collection, id, wanted }, {})

/** What a request asks for otherwise than the one before it. */
function findNews(wanted: Input, former: unknown) {
  const known = parseRecord(former) ?? {}
  const isNew = ([name, value]: [string, unknown]) =>
    JSON.stringify(value) !== JSON.stringify(known[name])
  return Object.fromEntries(Object.entries(wanted).filter(isNew))
}

/**
 * Makes a record from a request, and gives its id. Clients choose one, and keep it when they ask again as
 * no answer came: then it is the same record, with what its maker has changed in between.
 */
export function createRecord(context: Context, collection: Collection, input: Input) {
  const { store, uid } = context
  const isChosen = typeof input.id === 'string'
  const id = isChosen ? readId(input.id) : pushId()
  const wanted = readFields(collection, input, true)
  const requestPath = `${collection.name}-meta/${id}/request`
  const [record, former] = [store.read(`${collection.name}/${id}`), store.read(requestPath)]
  store.transaction(() => {
    if (!isBranch(record)) put(context, { collection, id, wanted }, input)
    else if (former === null || linkIn(record, 'createdBy')?.id !== uid)
      throw invalid('Another record has this id.')
    else {
      const news = findNews(wanted, former)
      // What is given once and for all can't follow, and is refused; so is a plan that others work by.
      const isAgain = record.status === 'pending'
      if (Object.keys(news).length)
        put(context, { collection, id, wanted: { ...record, ...news }, isAgain }, input)
    }
    if (isChosen) store.write([[requestPath, JSON.stringify(wanted)]])
  })
  return id
}

export function changeRecord(context: Context, collection: Collection, id: string, input: Input) {
  const before = demand(context, linkTo(collection.name, id), 'update')
  const wanted = { ...before, ...readFields(collection, input, false) }
  put(context, { collection, id, wanted }, input)
}

/**
 * A record that the server makes for the caller. No right is asked and any field can be set, in its
 * own form.
 */
export function addRecord(
  context: Context,
  name: string,
  members: object,
  { id = pushId(), input = {} }: { id?: string; input?: Input } = {},
) {
  const collection = collectionOf(context, name)
  put(context, { collection, id, wanted: { ...members }, isByServer: true }, input)
  return id
}

/** Fields that the server sets for the caller, likewise. */
export function setFields(context: Context, link: Link, members: object, input: Input = {}) {
  const collection = collectionOf(context, link.collection)
  const before = context.store.read(pathTo(link))
  if (!isBranch(before)) throw notFound()
  const wanted = { ...before, ...members }
  put(context, { collection, id: link.id, wanted, isByServer: true }, input)
}

/** Whoever takes finished work for open has not heard yet that it was finished: it stays. */
export function deleteRecord(context: Context, { collection, id }: Link, isTakenForOpen = false) {
  const link = linkTo(collection, id)
  if (isTakenForOpen) {
    demand(context, link, 'read')
    demandOpen(context, link)
  }
  demand(context, link, 'delete')
  writeRecord(context, collectionOf(context, collection), id, null)
}
