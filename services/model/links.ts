import type { Store } from '../data/store'
import { isBranch, type Value } from '../data/value'
import type { Link } from './feature'

export const linkTo = (collection: string, id: string): Link => ({ id, collection })

/** The link that a record holds under a name, if there is one. */
export function linkIn(record: Value | null | undefined, name: string): Link | null {
  const link = isBranch(record) ? record[name] : undefined
  if (!isBranch(link) || typeof link.id !== 'string' || typeof link.collection !== 'string')
    return null
  return { id: link.id, collection: link.collection }
}

export const pathTo = ({ collection, id }: Link) => `${collection}/${id}`
export const listPath = ({ collection, id }: Link, list: string) =>
  `${collection}-meta/${id}/links/${list}`
export const channelPath = ({ collection, id }: Link, channel: string) =>
  `${collection}-meta/${id}/channels/${channel}`

/** The records of a collection that stand in a list of their owner. */
export const linksIn = (store: Store, owner: Link, list: string, collection = list): Link[] =>
  keysIn(store.read(listPath(owner, list))).map((id) => linkTo(collection, id))

export const keysIn = (node: Value | null) => (isBranch(node) ? Object.keys(node) : [])
