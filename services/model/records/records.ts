import { pushId } from '../../data/push-id'
import { type Branch, isBranch, isSame } from '../../data/value'
import type { Collection, Context, Input, Link } from '../feature'
import { linkTo, pathTo } from '../links'
import { addFirstMember } from '../rights/private-access'
import { readFields, startValues } from './fields'
import { collectionOf, demand } from './find-record'
import { accountOf, judge } from './judge'

/** Only what differs, so that whoever watches one field hears of that field alone. */
const differences = (place: string, before: Branch, after: Branch) =>
  [...new Set([...Object.keys(before), ...Object.keys(after)])]
    .map((key) => [key, after[key] ?? null] as const)
    .filter(([key, value]) => !isSame(value, before[key] ?? null))
    .map(([key, value]) => [`${place}/${key}`, value] as const)

/** Writes a record as the caller wants it, or deletes it, if they may. */
export function writeRecord(
  context: Context,
  collection: Collection,
  id: string,
  wanted: Record<string, unknown> | null,
  input: Input = {},
) {
  const { store } = context
  const place = `${collection.name}/${id}`
  store.transaction(() => {
    const after = judge(context, collection, id, wanted)
    const before = store.read(place)
    if (isBranch(before) && after) store.write(differences(place, before, after))
    else if (before) store.write([[place, null]])
    else if (after) storeNew(context, collection, id, after, input)
  })
}

function storeNew(
  context: Context,
  collection: Collection,
  id: string,
  record: object,
  input: Input,
) {
  const { name, privacy, afterCreate } = collection
  const link = linkTo(name, id)
  context.store.write([[pathTo(link), record]])
  if (privacy) addFirstMember(context, link)
  afterCreate?.(context, id, input)
}

/** Makes a record from a request, and gives its id. */
export function createRecord(
  context: Context,
  collection: Collection,
  input: Input,
  id = pushId(),
) {
  writeRecord(context, collection, id, readFields(collection, input, true), input)
  return id
}

/** A record that the server makes for the caller: it asks for no right, and sets any field. */
export function addRecord(context: Context, name: string, members: object, id = pushId()) {
  const collection = collectionOf(context, name)
  const record = { ...startValues(collection), ...members, ...accountOf(context, null) }
  context.store.transaction(() => storeNew(context, collection, id, record, {}))
  return id
}

export function changeRecord(context: Context, collection: Collection, id: string, input: Input) {
  const before = demand(context, linkTo(collection.name, id), 'update')
  writeRecord(context, collection, id, { ...before, ...readFields(collection, input, false) })
}

export function deleteRecord(context: Context, { collection, id }: Link) {
  demand(context, linkTo(collection, id), 'delete')
  writeRecord(context, collectionOf(context, collection), id, null)
}
