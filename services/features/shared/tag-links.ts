import type { Store } from '../../data/store'
import {
  type Branch,
  inOrg,
  isBranch,
  type Link,
  linksIn,
  listPath,
  orgOf,
  pathTo,
} from '../../model'

/** The names of the data tags that a record bears. */
export function tagsOf(store: Store, taggable: Link) {
  const entries = store.read(listPath(taggable, 'data-tags'))
  return Object.values(isBranch(entries) ? entries : {})
    .map((entry) => (isBranch(entry) ? String(entry.name) : ''))
    .sort((a, b) => a.localeCompare(b))
}

/** A record bears a tag once, and finds its answers again when it gets the tag back. */
export const tagLinkId = (tag: string, taggable: Link) => taggable.id + tag

/** A deleted form takes with it what it asked by tags; the tags stay. */
export function freeTags(store: Store, id: string, form: Branch) {
  for (const tag of linksIn(store, inOrg(orgOf(form)), 'data-tags')) {
    if (store.read(`${pathTo(tag)}/form`) !== id) continue
    const links = linksIn(store, tag, 'tagged', 'data-tag-links')
    store.write([
      [`${pathTo(tag)}/form`, null],
      ...links.flatMap((link) => [
        [`form-responses/${link.id}`, null] as const,
        [`${pathTo(link)}/response`, null] as const,
      ]),
    ])
  }
}
