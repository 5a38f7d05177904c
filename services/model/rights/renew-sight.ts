import { isBranch } from '../../data/value'
import type { Link, StoredModel } from '../feature'
import { channelPath, follow, keysIn, linksIn, pathTo } from '../links'

/** The lists of what is part of a record; each has the name of the collection that it leads to. */
const PARTS = ['projects', 'asset-projects', 'tasks', 'asset-tasks']

function touchWithParts(context: StoredModel, link: Link) {
  const { model, store } = context
  const record = store.read(pathTo(link))
  for (const channel of keysIn(store.read(`${link.collection}-meta/${link.id}/channels`)))
    store.touch(channelPath(link, channel))
  const collection = model.collections.get(link.collection)
  if (isBranch(record) && collection) {
    for (const [owner, channel] of collection.channels?.(store, link.id, record) ?? [])
      store.touch(channelPath(owner, channel))
    collection.afterSight?.(store, record)
  }
  for (const list of PARTS)
    for (const part of linksIn(store, link, list)) touchWithParts(context, part)
}

/**
 * Has all who watch a record, what is part of it or the lists in which it stands ask for them again:
 * they may see or do there what they could not before, or no longer.
 */
export function renewSight(context: StoredModel, link: Link) {
  const { model, store } = context
  const collection = model.collections.get(link.collection)
  const record = store.read(pathTo(link))
  touchWithParts(context, link)
  for (const { link: field, list, channel = list } of collection?.belongsTo ?? []) {
    const owner = collection && follow(collection, record, field)
    if (owner) store.touch(channelPath(owner, channel))
  }
}
