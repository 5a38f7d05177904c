/*
 * Keeps what is derived from a record in step with it: its entries in the lists of owners, the
 * channels that watchers follow and the records that go with it. One method cuts a path down to
 * its record, another compares that record before and after a change and writes the difference
 * back through the same store. The link fields of a record decide where it is listed, and the
 * lists are derived from them.
 */
import type { Store, Upkeep } from '../data/store'
import { isBranch, type Value } from '../data/value'
import type { Belonging } from './feature'
import { channelPath, keysIn, linkIn, linkTo, listPath, pathTo } from './links'
import type { Model } from './model'

/**
 * Whoever writes a record, and by whichever way: its owners' lists follow, what belongs to a
 * deleted record goes with it, and everyone who watches hears of it.
 */
export class ModelUpkeep implements Upkeep {
  constructor(private readonly model: Model) {}

  recordOf(path: string) {
    const [collection = '', id] = path.split('/', 2)
    // 'projects/p1/name' gives 'projects/p1'; a collection alone, or a name that the model doesn't
    // know, gives null.
    return id !== undefined && this.model.collections.has(collection) ? `${collection}/${id}` : null
  }

  keep(path: string, before: Value | null, after: Value | null, store: Store) {
    const [name = '', id = ''] = path.split('/')
    const collection = this.model.collections.get(name)
    if (!collection || (before === null && after === null)) return
    // Asked for before the lists change below, so that the answer rests on the links as they still
    // stand.
    const channels = collection.channels?.(store, id) ?? []

    for (const belonging of collection.belongsTo ?? [])
      this.keepList(belonging, id, before, after, store)
    if (after !== null) store.touch(channelPath(linkTo(name, id), 'data'))
    else this.removeBelongings(name, id, store)
    for (const channel of channels) store.touch(channel)
  }

  private keepList(
    belonging: Belonging,
    id: string,
    before: Value | null,
    after: Value | null,
    store: Store,
  ) {
    const { link, list, channel = list, when, value } = belonging
    const placeOf = (record: Value | null) => {
      const owner = linkIn(record, link)
      const isListed = owner && isBranch(record) && (when?.(record) ?? true)
      return isListed ? `${listPath(owner, list)}/${id}` : null
    }
    // A record that moves from one owner to another loses its entry under the first and gains one
    // under the second. With the same owner both places are equal, and only a changed entry is
    // written.
    const [former, present] = [placeOf(before), placeOf(after)]
    if (former && former !== present) store.write([[former, null]])
    if (present && isBranch(after)) {
      const entry = value?.(after) ?? true
      if (store.read(present) !== entry) store.write([[present, entry]])
    }
    // The former and the present owner both hear of it, even where the record is not listed. An
    // owner that is gone is passed over.
    for (const record of [before, after]) {
      const owner = linkIn(record, link)
      if (owner && store.read(pathTo(owner)) !== null) store.touch(channelPath(owner, channel))
    }
  }

  private removeBelongings(name: string, id: string, store: Store) {
    const owner = linkTo(name, id)
    const lists = store.read(`${name}-meta/${id}/links`)
    // Collections may share the name of a list, so each key is tried in all of them, and only a
    // record that links back to this owner counts. The places are gathered before the write below
    // clears the lists.
    const belongings = keysIn(lists).flatMap((list) =>
      this.belongingsIn(list).flatMap(([collection, { link }]) =>
        keysIn(store.read(listPath(owner, list)))
          .map((key) => `${collection}/${key}`)
          .filter((place) => linkIn(store.read(place), link)?.id === id),
      ),
    )
    store.write([
      [`${name}-meta/${id}`, null],
      [`${name}-metrics/${id}`, null],
      ...belongings.map((place) => [place, null] as const),
    ])
  }

  /** The collections whose records stand in lists of that name and go with their owner. */
  private belongingsIn(list: string) {
    return [...this.model.collections.values()].flatMap((collection) =>
      (collection.belongsTo ?? [])
        .filter((belonging) => belonging.list === list && !belonging.isLoose)
        .map((belonging) => [collection.name, belonging] as const),
    )
  }
}
