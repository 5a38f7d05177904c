import type { Store } from '../data/store'
import { isBranch, isKey, type Value } from '../data/value'
import type { Collection, Field, Link } from './feature'

export const linkTo = (collection: string, id: string): Link => ({ id, collection })
export const inOrg = (id: string) => linkTo('organizations', id)

const isName = (value: unknown): value is string => typeof value === 'string' && isKey(value)

/** Where a bare id leads. */
export const firstOf = (to: Field['to']) => (typeof to === 'string' ? to : to?.[0])

/**
 * The link that a record holds under a name, if there is one; a bare id leads to the given collection.
 * Both parts become keys of paths, so a text that could lead elsewhere is no link.
 */
export function linkIn(
  record: Value | null | undefined,
  name: string,
  to?: Field['to'],
): Link | null {
  const held = isBranch(record) ? record[name] : undefined
  const { id, collection } = isBranch(held) ? held : { id: held, collection: firstOf(to) }
  return isName(id) && isName(collection) ? { id, collection } : null
}

/** The link that a record of a collection holds in one of its fields. */
export const follow = ({ fields }: Collection, record: Value | null | undefined, field: string) =>
  linkIn(record, field, fields[field]?.to)

export const pathTo = ({ collection, id }: Link) => `${collection}/${id}`
export const listPath = ({ collection, id }: Link, list: string) =>
  `${collection}-meta/${id}/links/${list}`
export const channelPath = ({ collection, id }: Link, channel: string) =>
  `${collection}-meta/${id}/channels/${channel}`
export const figurePath = ({ collection, id }: Link, name: string) =>
  `${collection}-metrics/${id}/data/${name}`

/** The records of a collection that stand in a list of their owner. */
export const linksIn = (store: Store, owner: Link, list: string, collection = list): Link[] =>
  keysIn(store.read(listPath(owner, list))).map((id) => linkTo(collection, id))

export const keysIn = (node: Value | null) => (isBranch(node) ? Object.keys(node) : [])
