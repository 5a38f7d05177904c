import { isPlainRecord } from '~/core-utilities/is-record'
import { buildLogger } from '~/core-utilities/logger'
import type { PageStorage } from '~/core-utilities/storage'

export const STORAGE_CACHE_ID = '$PersistentCacheFactory_CACHE'
export const THROTTLE_PERIOD = 500
/** What writing may take of each period, in ms; a cache that takes longer is written less often. */
const WRITE_SHARE = 25

const DEFAULT_CAPACITY = 150
const MOST_REDUCTIONS = 10
/** How much a cache gives up at a time for the sake of a smaller one. */
const GIVEN_SHARE = 0.1

const logger = buildLogger('persistent-cache')

export interface CacheOptions {
  /** How many entries are kept; 0 or absent means 150. */
  capacity?: number
  /** False asks for a cache that lives in memory only. */
  useLocalStorage?: boolean
  /** What other tabs have changed counts here too. For small caches: each use reads all that is stored. */
  isShared?: boolean
  [name: string]: unknown
}

export interface CacheInfo extends CacheOptions {
  id: string
  size: number
}

/** Members that begin with "$$" are marks of the legacy layer, and stay in memory. */
const toJson = (entries: object) => {
  const text = JSON.stringify(entries)
  // Judging each member is slow, and seldom needed.
  return text.includes('"$$')
    ? JSON.stringify(entries, (name, value) => (name.startsWith('$$') ? undefined : value))
    : text
}

const warn = (error: unknown) =>
  logger.warn(`LocalStorage Exception ==> ${(error as Error)?.message}`)

/**
 * A cache that holds the entries used last and mirrors itself, as a whole, into local storage. Its
 * changes are written on a clock of its own, so that a thousand of them cost one write.
 */
export class PersistentCache {
  private readonly stats: CacheOptions & { id: string }
  private readonly capacity: number
  private readonly storageKey: string
  private readonly createdAt = Date.now()
  /** Without a prototype, so that no inherited name passes for an entry. */
  private entries: Record<string, unknown> = Object.create(null)
  /** The entries as they were last written: of a large cache a change touches but a few. */
  private readonly texts = new Map<string, string>()
  /** The stalest key stands first. */
  private readonly keysByUse = new Set<string>()
  /** What this page has changed since it last wrote. */
  private readonly changedKeys = new Set<string>()
  private nextWrite?: ReturnType<typeof setTimeout>
  private lastWriteTime = 0
  /** Of what was stored last, or had no room. */
  private textLength = 0
  private isDestroyed = false

  constructor(
    id: string,
    options: CacheOptions,
    private readonly storage: PageStorage,
    private readonly owner: {
      destroyAll(): void
      forget(id: string): void
      all(): Iterable<PersistentCache>
    },
  ) {
    this.stats = { ...options, id }
    this.capacity = Number(options.capacity) || DEFAULT_CAPACITY
    this.storageKey = STORAGE_CACHE_ID + id
    this.load()
  }

  get(key: string) {
    if (this.stats.isShared) this.takeFromOthers()
    if (!this.keysByUse.has(key)) return undefined
    this.refresh(key)
    return this.entries[key]
  }

  put<Value>(key: string, value: Value): Value | undefined {
    if (typeof key !== 'string' || value === undefined || this.isDestroyed) return undefined
    this.refresh(key)
    this.entries[key] = value
    this.changedKeys.add(key)
    this.texts.delete(key)
    if (this.keysByUse.size > this.capacity) this.dropStalest()
    this.scheduleWrite()
    return value
  }

  /** The live entries themselves, for fast reading; not to be changed. */
  getAll() {
    return this.entries
  }

  remove(key: string) {
    this.changedKeys.add(key)
    this.drop(key)
    this.scheduleWrite()
  }

  removeAll() {
    for (const key of this.keysByUse) this.changedKeys.add(key)
    this.empty()
    this.scheduleWrite()
  }

  size() {
    return this.keysByUse.size
  }

  info(): CacheInfo {
    return { ...this.stats, size: this.size() }
  }

  /** Ends the cache and removes what it has stored; it must not be used again. */
  destroy() {
    this.isDestroyed = true
    clearTimeout(this.nextWrite)
    this.empty()
    this.owner.forget(this.stats.id)
    this.removeStored()
  }

  /** Writes at once. */
  flush() {
    clearTimeout(this.nextWrite)
    this.nextWrite = undefined
    if (this.isDestroyed) return
    if (this.stats.isShared) this.takeFromOthers()
    if (!this.size()) return this.removeStored()
    const start = Date.now()
    try {
      this.store()
    } catch {
      this.reduceStorage()
    }
    this.lastWriteTime = Date.now() - start
  }

  flushChanges() {
    if (this.nextWrite) this.flush()
  }

  private load() {
    try {
      const stored = this.read()
      Object.assign(this.entries, stored)
      for (const key of Object.keys(stored)) this.keysByUse.add(key)
    } catch (error) {
      console.warn('$persistentCacheFactory init failed!', error)
    }
  }

  private read() {
    const text = this.storage.getItem(this.storageKey) ?? '{}'
    this.textLength = text.length
    const stored: unknown = JSON.parse(text)
    if (!isPlainRecord(stored)) throw new Error('The stored text holds no record')
    return stored
  }

  /** What this page has changed stands until it is written; all else is as another tab left it. */
  private takeFromOthers() {
    try {
      const stored = this.read()
      for (const key of Object.keys({ ...this.entries, ...stored })) {
        if (this.changedKeys.has(key)) continue
        if (!Object.hasOwn(stored, key)) this.drop(key)
        else {
          this.keysByUse.add(key)
          this.entries[key] = stored[key]
          this.texts.delete(key)
        }
      }
    } catch (error) {
      warn(error)
    }
  }

  private refresh(key: string) {
    this.keysByUse.delete(key)
    this.keysByUse.add(key)
  }

  private drop(key: string) {
    if (!this.keysByUse.delete(key)) return
    delete this.entries[key]
    this.texts.delete(key)
  }

  private dropStalest() {
    const [stalest] = this.keysByUse
    if (stalest === undefined) return
    this.changedKeys.add(stalest)
    this.drop(stalest)
  }

  private empty() {
    this.entries = Object.create(null)
    this.texts.clear()
    this.keysByUse.clear()
  }

  private scheduleWrite() {
    if (this.nextWrite || this.isDestroyed) return
    const untilTick = THROTTLE_PERIOD - ((Date.now() - this.createdAt) % THROTTLE_PERIOD)
    const pause = Math.floor(this.lastWriteTime / WRITE_SHARE) * THROTTLE_PERIOD
    this.nextWrite = setTimeout(() => this.flush(), untilTick + pause)
  }

  private store() {
    const members = Object.keys(this.entries).map((key) => this.textOf(key))
    const text = `{${members.filter(Boolean).join()}}`
    this.textLength = text.length
    this.storage.setItem(this.storageKey, text)
    this.changedKeys.clear()
  }

  /** The member of the stored record; empty for what has no place there. */
  private textOf(key: string) {
    const text = this.texts.get(key) ?? toJson({ [key]: this.entries[key] }).slice(1, -1)
    this.texts.set(key, text)
    return text
  }

  private removeStored() {
    this.changedKeys.clear()
    try {
      this.storage.removeItem(this.storageKey)
    } catch (error) {
      warn(error)
    }
  }

  /** Stale entries make room, of this cache or of a larger one; when that does not help, all caches do. */
  private reduceStorage() {
    for (let pass = 1; pass < MOST_REDUCTIONS; pass += 1) {
      const largest = [...this.owner.all()].reduce(
        (one, other) => (other.textLength > one.textLength ? other : one),
        this as PersistentCache,
      )
      if (largest === this) this.dropStalest()
      else largest.giveWay()
      if (!this.size()) return this.removeStored()
      try {
        return this.store()
      } catch (error) {
        warn(error)
      }
    }
    this.owner.destroyAll()
  }

  private giveWay() {
    const count = Math.ceil(this.size() * GIVEN_SHARE)
    for (let given = 0; given < count; given += 1) this.dropStalest()
    try {
      this.store()
    } catch (error) {
      warn(error)
    }
  }
}
