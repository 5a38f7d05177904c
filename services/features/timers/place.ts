import type { GeoPoint } from '../../../src/core-utilities/location/coordinates'
import {
  type Branch,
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

/** The asset that a timer or an entry of the time log is about; it outlives the task in the entry. */
export const assetOf = (context: Context, timed: Branch) =>
  linkIn(timed, 'asset') ?? linkIn(read(context, linkIn(timed, 'target')), 'ast', 'assets')

/** Where that work is expected. */
export function placeOf(context: Context, timed: Branch): GeoPoint | null {
  const asset = assetOf(context, timed)
  const geo = asset && context.store.read(`${pathTo(asset)}/geo`)
  return geo ? JSON.parse(String(geo)) : null
}
