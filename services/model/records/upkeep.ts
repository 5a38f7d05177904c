/*
 * Compares a record before and after a write and brings everything derived from it into line. keep
 * is given both states: it updates the list entry and the figures at each owner, runs the
 * collection's own hook, touches the channels of those who watch and, after a deletion, removes
 * what belonged to the record. These steps write through the same store, so deleting an owner sets
 * off the upkeep of its belongings in turn, level by level. Owners are found by following the link
 * fields named in belongsTo.
 */
import type { Store, Upkeep } from '../../data/store'
import { type Branch, isBranch, isSame, toValue, type Value } from '../../data/value'
import type { Belonging, Collection, Link } from '../feature'
import { channelPath, figurePath, follow, keysIn, linkTo, listPath, pathTo } from '../links'
import type { Model } from '../model'
import { followMembership, membershipAt } from '../rights/follow-membership'

/**
 * A new record has no before and a deleted one no after; keep has returned already if both are
 * null.
 */
interface Transition {
  collection: Collection
  id: string
  before: Branch | null
  after: Branch | null
}

const toRecord = (value: Value | null) => (isBranch(value) ? value : null)

/**
 * Whoever writes a record, and by whichever way: its owners' lists and figures follow, what belongs to
 * a deleted record goes with it, and everyone who watches hears of it.
 */
export class ModelUpkeep implements Upkeep {
  constructor(private readonly model: Model) {}

  /**
   * A path at or below a record gives the path of the whole record: "books/1/shelf/id" becomes
   * "books/1". Other paths are left to membershipAt.
   */
  recordOf(path: string) {
    const [collection = '', id] = path.split('/', 2)
    if (id !== undefined && this.model.collections.has(collection)) return `${collection}/${id}`
    return membershipAt(path)
  }

  /** Of what is deleted, no channel stays behind. */
  hasOwner(channel: string, store: Store) {
    // "rooms-meta/r/channels/shelves" leads to "rooms/r". A channel for which recordOf finds
    // nothing counts as owned.
    const [name = '', id] = channel.split('/', 2)
    const owner = this.recordOf(`${name.replace(/-meta$/, '')}/${id}`)
    return owner === null || store.read(owner) !== null
  }

  keep(path: string, stored: Value | null, present: Value | null, store: Store) {
    if (membershipAt(path)) return followMembership(this.model, store, path, stored, present)
    const [name = '', id = ''] = path.split('/')
    const collection = this.model.collections.get(name)
    const [before, after] = [toRecord(stored), toRecord(present)]
    if (!collection || (!before && !after)) return

    const change = { collection, id, before, after }
    for (const belonging of collection.belongsTo ?? []) {
      keepList(belonging, change, store)
      this.keepFigures(belonging, change, store)
    }
    collection.afterChange?.(store, id, before, after, this.model)
    // Both states are announced, so that after a move the former owner's watchers hear of it as
    // well as the new one's.
    for (const record of [before, after]) if (record) this.announce(collection, id, record, store)
    // This comes last because it erases the record's lists, which the hooks above may still read
    // from the store.
    if (!after) this.removeWith(linkTo(name, id), store)
  }

  /** Lets those know who watch a record, or a list in which it stands. */
  private announce(collection: Collection, id: string, record: Branch, store: Store) {
    const touch = (owner: Link, channel: string) => store.touch(channelPath(owner, channel))
    touch(linkTo(collection.name, id), 'data')
    for (const { link, list, channel = list, when } of collection.belongsTo ?? []) {
      const owner = when?.(record) === false ? null : follow(collection, record, link)
      if (owner) touch(owner, channel)
    }
    for (const [owner, channel] of collection.channels?.(store, id, record) ?? [])
      touch(owner, channel)
  }

  private keepFigures({ link, counts }: Belonging, change: Transition, store: Store) {
    if (!counts) return
    const { collection, before, after } = change
    const ownerOf = (record: Branch | null) => follow(collection, record, link)
    const owners = [ownerOf(before), ownerOf(after)].filter((owner) => owner !== null)
    // Keyed by path, so an owner that stays the same is handled once. Otherwise a book on the same
    // shelf that is no longer lent would take 1 from "lent" twice.
    for (const owner of new Map(owners.map((link) => [pathTo(link), link])).values()) {
      const [type, shown] = [
        this.model.collections.get(owner.collection),
        toRecord(store.read(pathTo(owner))),
      ]
      // For an owner that the record has left or not yet reached, that state counts as no figures,
      // so a move takes away at one owner and adds at the other.
      const figuresIn = (record: Branch | null) =>
        record && ownerOf(record)?.id === owner.id ? counts(record) : []
      const [former, present] = [figuresIn(before), figuresIn(after)]
      const steps = [
        ...former.filter((name) => !present.includes(name)).map((name) => [name, -1] as const),
        ...present.filter((name) => !former.includes(name)).map((name) => [name, 1] as const),
      ]
      // When an owner is deleted together with its belongings, their upkeep still leads here.
      // Without the check for the owner's record, figures would be written anew for something that
      // is gone.
      if (!type || !shown || steps.length === 0) continue
      for (const [name, step] of steps) {
        const path = figurePath(owner, name)
        store.write([[path, Number(store.read(path) ?? 0) + step]])
      }
      // It is shown with its figures.
      this.announce(type, owner.id, shown, store)
    }
  }

  private removeWith(owner: Link, store: Store) {
    const lists = keysIn(store.read(`${owner.collection}-meta/${owner.id}/links`))
    const belongings = lists.flatMap((list) =>
      this.belongingsIn(list).flatMap(([collection, { link }]) =>
        keysIn(store.read(listPath(owner, list)))
          .map((key) => linkTo(collection.name, key))
          .filter((entry) => {
            // A list entry alone is not enough to delete a record: its link must still lead to
            // this owner. The key is also tried in every collection that uses this list name, and
            // may belong to just one of them.
            const named = follow(collection, store.read(pathTo(entry)), link)
            return named !== null && pathTo(named) === pathTo(owner)
          }),
      ),
    )
    // The paths are all worked out before the write begins, as it erases the very lists they are
    // read from.
    store.write([
      ...this.mutualEntries(owner, store).map((path) => [path, null] as const),
      [`${owner.collection}-meta/${owner.id}`, null],
      [`${owner.collection}-metrics/${owner.id}`, null],
      ...belongings.map((entry) => [pathTo(entry), null] as const),
    ])
  }

  /** The collections whose records stand in lists of that name and go with their owner. */
  private belongingsIn(list: string) {
    return [...this.model.collections.values()].flatMap((collection) =>
      (collection.belongsTo ?? [])
        .filter((belonging) => belonging.list === list && !belonging.isLoose)
        .map((belonging) => [collection, belonging] as const),
    )
  }

  /** Where a record and others have each other in their lists. */
  private mutualEntries(own: Link, store: Store) {
    // Each key gives two paths, the entry in the own list and its counterpart in the other
    // record's list. Only the own list is read.
    const entries = (list: string, other: string, theirList: string) =>
      keysIn(store.read(listPath(own, list))).flatMap((key) => [
        `${listPath(own, list)}/${key}`,
        `${listPath(linkTo(other, key), theirList)}/${own.id}`,
      ])
    // One collection declares the pair for both sides, so for a record of the other side the list
    // names are swapped.
    return [...this.model.collections.values()].flatMap(({ name, mutual = [] }) =>
      mutual.flatMap((lists) => [
        ...(name === own.collection ? entries(lists.list, lists.with, lists.theirList) : []),
        ...(lists.with === own.collection ? entries(lists.theirList, name, lists.list) : []),
      ]),
    )
  }
}

function keepList({ link, list, when, value }: Belonging, change: Transition, store: Store) {
  const { collection, id, before, after } = change
  const placeOf = (record: Branch | null) => {
    const owner = follow(collection, record, link)
    return owner && record && (when?.(record) ?? true) ? `${listPath(owner, list)}/${id}` : null
  }
  // A place is null without an owner or when the condition fails, so a record that stops meeting
  // it leaves the list just as one that moves away does.
  const [former, present] = [placeOf(before), placeOf(after)]
  if (former && former !== present) store.write([[former, null]])
  if (!present || !after) return
  const entry = toValue(value?.(after, store) ?? true)
  // An equal entry is not written again, which spares the store a write that changes nothing.
  if (!isSame(entry, store.read(present))) store.write([[present, entry]])
}
