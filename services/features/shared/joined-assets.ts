import type { Store } from '../../data/store'
import { type Link, linkIn, linksIn, pathTo } from '../../model'

/** The links of a project, or of an asset, to what joins the two. */
export const joinsOf = (store: Store, own: Link) => linksIn(store, own, 'asset-projects')

/** Whoever looks at an asset in a project sees the names of both, and hears when either changes. */
export function channelsOfJoins(store: Store, own: Link): [Link, string][] {
  const [other, list] = own.collection === 'assets' ? ['project', 'assets'] : ['asset', 'projects']
  return joinsOf(store, own).flatMap((join) => {
    const partner = linkIn(store.read(pathTo(join)), other)
    return [[join, 'data'], ...(partner ? [[partner, list] as [Link, string]] : [])]
  })
}
