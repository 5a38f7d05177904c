/*
 * Drives the caches through their factory, against a storage held in memory and a clock that moves
 * only when a test moves it. A change waits for the cache's next tick, so most tests change
 * something, call `tick` and then look at the stored text or the count of writes. A second factory
 * over the same storage plays another tab or the app after a restart.
 */
import type angular from 'angular'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { PageStorage } from '~/core-utilities/storage'
import { THROTTLE_PERIOD } from './persistent-cache'
import { buildPersistentCacheFactory, type DeviceCache } from './persistent-cache-factory'

/**
 * Written out, not imported: a changed prefix would lose what devices have stored, and fails here.
 */
const KEY = '$PersistentCacheFactory_CACHE'

/**
 * As much of AngularJS's `$cacheFactory` as the factory uses: a function that makes a cache, with
 * a `get` that finds it again.
 */
const memoryCaches = () => {
  const caches = new Map<string, unknown>()
  const create = (id: string) => {
    caches.set(id, { id })
    return caches.get(id)
  }
  return Object.assign(create, {
    get: (id: string) => caches.get(id),
  }) as unknown as angular.ICacheFactoryService
}

/** A storage that refuses texts of more than `quota` characters in all. */
const buildStorage = (stored: Record<string, string> = {}) => {
  const texts = new Map(Object.entries(stored))
  const storage = {
    quota: Number.POSITIVE_INFINITY,
    writes: 0,
    getItem: (key: string) => texts.get(key) ?? null,
    setItem(key: string, text: string) {
      // Counts tries, so a write that the quota refuses counts as well.
      storage.writes += 1
      // The text being replaced frees its room first; keys take none.
      const others = [...texts].filter(([other]) => other !== key).map(([, other]) => other)
      if ([...others, text].join('').length > storage.quota) throw new Error('Quota exceeded')
      texts.set(key, text)
    },
    removeItem: (key: string) => void texts.delete(key),
    keys: () => [...texts.keys()],
  } satisfies PageStorage & Record<string, unknown>
  return storage
}

const build = (storage: PageStorage | null) => buildPersistentCacheFactory(storage, memoryCaches())
const fill = (cache: DeviceCache, count: number) => {
  for (let index = 0; index < count; index += 1) cache.put(`k${index}`, index)
}
const keysOf = (cache: DeviceCache) => Object.keys(cache.getAll?.() ?? {})
/**
 * Writes fall on whole periods since the cache was made, so one period is enough unless the last
 * write was slow.
 */
const tick = () => vi.advanceTimersByTime(THROTTLE_PERIOD)

beforeEach(() => {
  // The fake clock covers `Date` too, from which the cache reckons its ticks. The function
  // returned here runs after each test.
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

describe('a persistent cache', () => {
  it('that tabs share holds what each of them changed', () => {
    const storage = buildStorage({ [`${KEY}filters`]: '{"tasks":1,"people":1}' })
    const [one, other] = [0, 1].map(() => build(storage)('filters', { isShared: true })) as [
      DeviceCache,
      DeviceCache,
    ]
    one.put('assets', 2)
    one.remove('people')
    tick()
    // Still unwritten when `get` reads the store, so 3 stands against the stored 1, while `assets`
    // comes in and `people` goes.
    other.put('tasks', 3)
    expect([other.get('assets'), other.get('people')]).toEqual([2, undefined])
    one.put('forms', 4)
    // Both timers fall due here. Whichever cache writes second reads the first one's text before
    // it stores, so neither change is lost.
    tick()
    expect(JSON.parse(storage.getItem(`${KEY}filters`) ?? '')).toEqual({
      assets: 2,
      tasks: 3,
      forms: 4,
    })
  })

  it('comes back after a restart, the entry stored first being the stalest', () => {
    const storage = buildStorage()
    const cache = build(storage)('notes', { capacity: 3 })
    for (const key of ['b', '12', 'a']) cache.put(key, { $$hashKey: 'x', of: [{ $$x: 1, key }] })
    // Moves "b" to the end of the order of use, in memory only. The text follows the object's own
    // order, where number-like keys such as "12" come first.
    cache.get('b')
    tick()
    expect(storage.getItem(`${KEY}notes`)).toBe(
      '{"12":{"of":[{"key":"12"}]},"b":{"of":[{"key":"b"}]},"a":{"of":[{"key":"a"}]}}',
    )

    const next = build(storage)('notes', { capacity: 3 })
    expect(next.info()).toEqual({ id: 'notes', capacity: 3, size: 3 })
    // The fourth entry exceeds the capacity of 3, so "12", stored first, goes. Null is a value
    // like others; only undefined is refused.
    next.put('c', null)
    expect(keysOf(next)).toEqual(['b', 'a', 'c'])
    expect(next.get('c')).toBeNull()
  })

  it('drops the least recently used of more than 150 entries', () => {
    const cache = build(buildStorage())('notes', { capacity: 0 })
    fill(cache, 150)
    // Reading k0 and putting k1 again makes both recent, which leaves k2 as the stalest when entry
    // 151 comes.
    cache.get('k0')
    cache.put('k1', 'again')
    cache.put('one more', 1)
    expect([cache.size?.(), cache.get('k2'), cache.get('k0')]).toEqual([150, undefined, 0])
  })

  it('ignores what is no entry', () => {
    const cache = build(buildStorage())('notes')
    expect(cache.put(1 as unknown as string, 'value')).toBeUndefined()
    expect(cache.put('key', undefined)).toBeUndefined()
    expect(cache.get('constructor')).toBeUndefined()
    expect(cache.size?.()).toBe(0)
  })

  it('writes once for all changes between two ticks, and never for a read', () => {
    const storage = buildStorage()
    const cache = build(storage)('notes')
    // At 400 ms the next tick is 100 ms away, not a full period: ticks count from the making of
    // the cache, not from the change.
    vi.advanceTimersByTime(400)
    fill(cache, 100)
    expect(storage.writes).toBe(0)
    vi.advanceTimersByTime(100)
    cache.get('k1')
    tick()
    expect(storage.writes).toBe(1)
    // An empty cache removes its key instead of storing "{}".
    cache.removeAll()
    tick()
    expect(storage.keys()).toEqual([])
  })

  it('writes as it was put last, and less often when it takes long', () => {
    const storage = buildStorage()
    const setItem = storage.setItem
    storage.setItem = (key, text) => {
      // Makes each write seem to last 50 ms, twice the share of 25 that it may take of a period.
      vi.setSystemTime(Date.now() + 50)
      setItem(key, text)
    }
    const cache = build(storage)('notes')
    fill(cache, 2)
    tick()
    // The pause is floor(50 / 25) * 500 = 1000 ms, on top of the 450 ms left until the next tick.
    // The write thus comes after 1450 ms, in the third tick from here.
    cache.put('k1', 'again')
    cache.remove('k0')
    tick()
    tick()
    expect(storage.writes).toBe(1)
    tick()
    expect(storage.getItem(`${KEY}notes`)).toBe('{"k1":"again"}')
  })

  it('writes its last changes before the page goes', () => {
    const storage = buildStorage()
    build(storage)('notes').put('key', 1)
    window.dispatchEvent(new Event('pagehide'))
    expect(storage.getItem(`${KEY}notes`)).toBe('{"key":1}')
  })

  // The first text fails to parse; the others parse but are no record. Both end in the same
  // warning and a cache that works.
  it.each(['{"cut off', '[1]', 'null', '7'])('starts empty when %s is stored', (text) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
    const cache = build(buildStorage({ [`${KEY}notes`]: text }))('notes')
    expect(warn).toHaveBeenCalledWith('$persistentCacheFactory init failed!', expect.any(Error))
    expect(cache.put('key', 1)).toBe(1)
    expect(keysOf(cache)).toEqual(['key'])
  })

  it('gives up stale entries until the rest fits', () => {
    const storage = buildStorage()
    const cache = build(storage)('notes')
    // Ten members such as "k0":0 make 71 characters, nine make 64 and eight 57, so k0 and k1 have
    // to go.
    storage.quota = 60
    fill(cache, 10)
    tick()
    expect(keysOf(cache)[0]).toBe('k2')
    expect(JSON.parse(storage.getItem(`${KEY}notes`) ?? '')).toEqual(cache.getAll?.())
  })

  it('takes the room of a larger cache before it gives up entries of its own', () => {
    const storage = buildStorage()
    const factory = build(storage)
    const [large, small] = [factory('records'), factory('options')]
    fill(large, 100)
    tick()
    // The large cache now fills the quota exactly. To let the small one in, it gives up a tenth of
    // its 100 entries, and the small one keeps its three.
    storage.quota = storage.getItem(`${KEY}records`)?.length ?? 0
    fill(small, 3)
    tick()
    expect(keysOf(small)).toEqual(['k0', 'k1', 'k2'])
    expect(storage.getItem(`${KEY}options`)).toBe('{"k0":0,"k1":1,"k2":2}')
    expect(large.size?.()).toBe(90)
  })

  it('drops the stored form of all caches when it never fits', () => {
    const storage = buildStorage({ other: 'stays', [`${KEY}old`]: '{"a":1}' })
    const factory = build(storage)
    const cache = factory('notes')
    storage.quota = 0
    fill(cache, 20)
    tick()
    // Nine passes each drop one entry of the 20 before the factory clears the storage. The cache
    // lives on in memory, but its id is free again.
    expect(cache.size?.()).toBe(11)
    expect(storage.keys()).toEqual(['other'])
    expect(factory('notes')).not.toBe(cache)
  })

  it('writes nothing after its end', () => {
    const storage = buildStorage({ [`${KEY}notes`]: '{"a":1}' })
    const factory = build(storage)
    const cache = factory('notes')
    cache.put('b', 2)
    cache.destroy()
    cache.flush?.()
    tick()
    expect([storage.keys(), factory.get('notes')]).toEqual([[], undefined])
  })
})

describe('the factory', () => {
  it('refuses to make a cache twice, and gives the one it has', () => {
    const factory = build(buildStorage())
    const cache = factory('notes')
    expect(() => factory('notes', { capacity: 1 })).toThrow(
      '$persistentCacheFactory: CacheId notes is already taken!',
    )
    expect(factory.get('notes')).toBe(cache)
    // Shows the options as they were given, so the default capacity is absent.
    expect(factory.info()).toEqual({ notes: { id: 'notes', size: 0 } })
  })

  it.each([
    ['the caller wants no storage', buildStorage(), { useLocalStorage: false }],
    ['the browser offers none', null, {}],
  ])('gives a memory-only cache when %s', (_, storage, options) => {
    const factory = build(storage)
    expect(factory('notes', options)).toEqual({ id: 'notes' })
    expect(factory.get('notes')).toEqual({ id: 'notes' })
    // Lists persistent caches only, though `get` finds the others too.
    expect(factory.info()).toEqual({})
  })
})
