import type { GeoPoint } from '../../../src/core-utilities/location/coordinates'
import {
  type Context,
  collectionOf,
  isBranch,
  type Link,
  linkIn,
  nameOf,
  pathTo,
} from '../../model'

const read = ({ store }: Context, link: Link | null) => link && store.read(pathTo(link))

/** A task's name; what an asset has from the template is called like there. */
export function nameTask(context: Context, task: Link) {
  const template = linkIn(read(context, task), 'task')
  return nameOf(context, task) || (template && nameOf(context, template)) || ''
}

/** The project that a task is in, and the asset if it is one's own. */
export function nameParent(context: Context, task: Link) {
  const record = read(context, task)
  const { placeOf } = collectionOf(context, task.collection)
  return isBranch(record) ? placeOf?.(context.store, record) : undefined
}

export const assetOf = (context: Context, task: Link) =>
  linkIn(read(context, task), 'ast', 'assets')

/** Where the work on a task is expected. */
export function placeOf(context: Context, task: Link): GeoPoint | null {
  const asset = assetOf(context, task)
  const geo = asset && context.store.read(`${pathTo(asset)}/geo`)
  return geo ? JSON.parse(String(geo)) : null
}
