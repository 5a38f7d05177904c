import {
  type Context,
  demand,
  denied,
  type Feature,
  fullNameOf,
  isBranch,
  keysIn,
  type Link,
  linkIn,
  linkTo,
  listPath,
  notFound,
  readId,
  readLinked,
  readText,
} from '../model'
import { addNews } from './samples/news'

const FEED = /^([\w-]+)-meta\/([^/]+)\/links\/feed$/

/** Whose feed a path leads to, if the caller may read it. */
function readOwner(context: Context, path: unknown): Link {
  const [, collection = '', id = ''] = FEED.exec(readText(path)) ?? []
  const owner = linkTo(collection, readId(id))
  if (collection !== 'users') demand(context, owner, 'read')
  else if (id !== context.uid) throw denied()
  return owner
}

/** Brings the names that links carry in line with their records, where the caller still sees these. */
function renewNames(context: Context, place: string) {
  const { store } = context
  const members = store.read(place)
  for (const key of keysIn(members)) {
    const link = linkIn(members, key)
    const name = readLinked(context, link) && link && fullNameOf(context, link)
    if (name) store.write([[`${place}/${key}/value`, name]])
  }
}

export const activityFeed: Feature = {
  routes: {
    // Asked for by whoever sees a name in an entry that its record no longer has.
    'POST /activity-feed/refresh/:entry': (context, { entry, path }) => {
      const place = `${listPath(readOwner(context, path), 'feed')}/${entry}`
      if (!isBranch(context.store.read(place))) throw notFound()
      context.store.transaction(() => {
        renewNames(context, place)
        renewNames(context, `${place}/data`)
      })
    },
  },
  samples: addNews,
}
