import type { Store } from '../../data/store'
import { isBranch, type Link, listPath } from '../../model'

/** The names of the data tags that a record bears. */
export function tagsOf(store: Store, taggable: Link) {
  const entries = store.read(listPath(taggable, 'data-tags'))
  return Object.values(isBranch(entries) ? entries : {})
    .map((entry) => (isBranch(entry) ? String(entry.name) : ''))
    .sort((a, b) => a.localeCompare(b))
}

/** A record bears a tag once, and finds its answers again when it gets the tag back. */
export const tagLinkId = (tag: string, taggable: Link) => taggable.id + tag
