/*
 * Reads and writes a list's options in a device cache. Reading fills what was stored with the
 * defaults and writing drops what equals them, so a list without an entry follows its defaults.
 */
import { dequal } from 'dequal'
import { isPlainRecord } from '~/core-utilities/is-record'
import type { DeviceCache, PersistentCacheFactory } from '~/core-utilities/persistent-cache'

const CACHE_ID = 'BaseFilterMixinFactory'

type Options = Record<string, unknown>

/** The device keeps dates as texts. */
function toDate(stored: unknown, byDefault: Date) {
  if (typeof stored === 'string') return new Date(stored)
  return stored instanceof Date ? stored : byDefault
}

/**
 * Stored names that the defaults lack are kept. Of the defaults, dates and nested records are
 * filled in; another value missing from the store stays missing.
 */
function complete(stored: Options, defaults: object): Options {
  const completed = { ...stored }
  for (const [name, byDefault] of Object.entries(defaults)) {
    const value = stored[name]
    if (byDefault instanceof Date) completed[name] = toDate(value, byDefault)
    else if (isPlainRecord(byDefault))
      completed[name] = isPlainRecord(value) ? complete(value, byDefault) : byDefault
  }
  return completed
}

/** Keeps what one list's options are while they differ from the defaults, for each route state. */
export class StoredOptions {
  private readonly cache: DeviceCache

  constructor(
    caches: PersistentCacheFactory,
    private readonly getStateName: () => string | undefined,
    private readonly cacheId?: string,
  ) {
    this.cache = caches.get(CACHE_ID) ?? caches(CACHE_ID, { isShared: true })
  }

  read<Value extends object>(name: string, defaults: Value): Value {
    const stored = this.cacheId && this.cache.get(this.keyOf(name))
    // The copy lets callers change the result without touching the defaults, which `complete` may
    // hand on as they are.
    return structuredClone(isPlainRecord(stored) ? (complete(stored, defaults) as Value) : defaults)
  }

  write(name: string, options: object, defaults: object) {
    if (!this.cacheId) return
    if (dequal(options, defaults)) this.cache.remove(this.keyOf(name))
    else this.cache.put(this.keyOf(name), structuredClone(options))
  }

  private keyOf(name: string) {
    // The state is asked for on each call, so one instance can serve several routes.
    return `${this.getStateName()}:${this.cacheId}:${name}`
  }
}
