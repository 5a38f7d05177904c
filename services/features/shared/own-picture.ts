import type { Store } from '../../data/store'
import { type Branch, type Link, linkIn, pathTo } from '../../model'

/** The picture of a deleted record goes with it, unless the file belongs to another one. */
export function removePicture(store: Store, record: Link, before: Branch | null) {
  const picture = linkIn(before, 'avatar')
  const owner = picture && linkIn(store.read(pathTo(picture)), 'attachable')
  if (owner && pathTo(owner) === pathTo(record)) store.write([[pathTo(picture), null]])
}
