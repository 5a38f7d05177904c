import type { Store } from '../../data/store'
import { type Branch, isBranch, type Link, linkIn, linksIn, pathTo } from '../../model'

export const assetOf = (store: Store, record: Branch) => {
  const asset = store.read(`assets/${linkIn(record, 'asset')?.id}`)
  return isBranch(asset) ? { ...asset, name: asset.name || asset.identifier || '' } : record
}

export const projectOf = (store: Store, record: Branch) => {
  const project = store.read(`projects/${linkIn(record, 'project')?.id}`)
  return isBranch(project) ? project : record
}

/** An asset by its name and that of the project it is looked at in. */
export const nameOfJoin = (store: Store, join: Branch) =>
  `${projectOf(store, join).name} | ${assetOf(store, join).name}`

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
