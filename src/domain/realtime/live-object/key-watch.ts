/*
 * Keeps one database listener for each key that the filters name, and passes what it delivers on
 * to the children. Events of a filter lead to takeUp or letGo. A key taken up shows its cached
 * record at once or waits as pending; receive then handles the database's answers, and settle
 * reports when the last pending key is done. Filters add up: a key stays as long as one of them
 * has it.
 */
import type { DeviceCache } from '~/core-utilities/persistent-cache'
import { FirebaseListener } from '~/domain/realtime/firebase-listener'
import { isRecordKey } from '~/domain/realtime/keys'
import type { DatabaseReference, DatabaseSnapshot } from '~/platform/realtime-database'
import { CachedDataSnapshot } from './cached-snapshot'
import type { Children } from './children'
import type { KeySource } from './filters'

const QUIET_TIME = 150

interface Options<Child> {
  root: DatabaseReference
  cache: DeviceCache
  children: Children<Child>
  bindOnce(): boolean
  raiseValue(child?: Child, key?: string): void
  onLoaded(): void
  /** The database has told all that it has of what the filters name. */
  onTold(): void
  guard(work: () => void): void
}

/** Follows only the children that filters name, each by a listener of its own. */
export class KeyWatch<Child> {
  private readonly filters = new Map<number, { source: KeySource; stop(): void }>()
  private readonly watchers = new Map<string, FirebaseListener>()
  /** Keys whose records have not come yet. */
  private readonly pending = new Set<string>()
  private quietTimer?: ReturnType<typeof setTimeout>

  constructor(private readonly options: Options<Child>) {}

  get hasFilters() {
    return this.filters.size > 0
  }

  add(id: number, source: KeySource) {
    const filter = { source, stop: () => {} }
    this.filters.set(id, filter)
    // The filter is registered before this call, with an empty stop, because follow may tell keys
    // before it returns, as a plain array does.
    filter.stop = source.follow({
      onValue: () => this.takeUpAll(source.keys()),
      onAdded: (key) => this.takeUp(key),
      onRemoved: (key) => this.letGo(key),
      // Another list may name some.
      onNone: () => this.filters.size === 1 && this.options.onTold(),
    })
  }

  /** Gives false for an unknown filter. */
  remove(id: number) {
    this.filters.get(id)?.stop()
    const isKnown = this.filters.delete(id)
    if (isKnown) for (const key of [...this.watchers.keys()]) this.letGo(key)
    return isKnown
  }

  stop() {
    for (const { stop } of this.filters.values()) stop()
    for (const watcher of this.watchers.values()) watcher.destroy()
    clearTimeout(this.quietTimer)
    this.filters.clear()
    this.watchers.clear()
  }

  private takeUpAll(keys: string[]) {
    const { children, raiseValue, onTold } = this.options
    // Both are read before takeUp changes the children. With "a" and "b" cached and nothing shown
    // yet, the two are added silently and one event for the whole follows; a single key that comes
    // later raises its own event instead.
    const isFirst = children.size === 0
    const hadAll = keys.every((key) => children.has(key))
    for (const key of keys) this.takeUp(key, isFirst)
    if (children.size && (isFirst || hadAll)) raiseValue()
    if (children.size && !this.pending.size) onTold()
  }

  private takeUp(key: string, isFirst = false) {
    const { root, cache, children, raiseValue, onLoaded, guard } = this.options
    // A key that two filters name gets one listener, as the second finds it here.
    if (!isRecordKey(key) || this.watchers.has(key)) return
    const location = root.child(key)
    const watcher: FirebaseListener = new FirebaseListener(
      location,
      'value',
      (snapshot) => this.receive(key, snapshot, watcher),
      () => {
        cache.remove(key)
        children.remove(key, { isGone: false })
        this.settle(key)
      },
      null,
      { id: key, start: false, bindOnce: this.options.bindOnce(), retry: true },
    )
    this.watchers.set(key, watcher)

    const cached = cache.get(key)
    if (cached)
      guard(() => {
        const child = children.add(new CachedDataSnapshot(key, cached, location), watcher)
        if (!isFirst) raiseValue(child, key)
      })
    else this.pending.add(key)
    if (!isFirst) {
      // Every key restarts the wait, so a run of keys reports loading once, 150 ms after the last
      // of them.
      clearTimeout(this.quietTimer)
      this.quietTimer = setTimeout(onLoaded, QUIET_TIME)
    }
    // Started last, so that an answer finds the cached child in place and is compared with it
    // instead of being added again.
    watcher.start()
  }

  private receive(key: string, snapshot: DatabaseSnapshot, watcher: FirebaseListener) {
    const { cache, children, raiseValue, guard } = this.options
    // Removing the child below leaves the cache alone, and does nothing for a key that has no
    // child, so the cached record is dropped here.
    if (!snapshot.exists()) cache.remove(key)
    guard(() => {
      if (!snapshot.exists()) children.remove(key, { isGone: false })
      else if (!children.has(key)) raiseValue(children.add(snapshot, watcher), key)
      // The first value mostly says what the device knew already.
      else if (children.differs(key, snapshot.val())) children.change(snapshot)
    })
    // Runs even if the guard caught an error, so one bad record cannot hold up loading.
    this.settle(key)
  }

  private settle(key: string) {
    // With "a" and "b" pending, the answer for "a" stops here and that for "b" reports. Later
    // values of either find nothing pending and report nothing.
    if (!this.pending.delete(key) || this.pending.size) return
    this.options.onLoaded()
    this.options.onTold()
  }

  private letGo(key: string) {
    if ([...this.filters.values()].some(({ source }) => source.has(key))) return
    this.watchers.get(key)?.destroy()
    this.watchers.delete(key)
    this.options.children.remove(key, { isGone: !this.hasFilters })
    this.settle(key)
  }
}
