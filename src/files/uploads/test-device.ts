/*
 * Builds a device out of two maps, one for the page's storage and one for the indexed store. They
 * outlive the caches built on them, so a second `startCache` finds what the first has written.
 * Tests switch `isFull` and `isSilent` to make writes fail or answers stay out.
 */
import angular from 'angular'
import { buildPersistentCacheFactory } from '~/core-utilities/persistent-cache/persistent-cache-factory'
import { AuthCacheService, type IndexedStore, type PageStorage } from '~/core-utilities/storage'

/** For tests: what a device stores outlives each run of the app on it. */
export function buildDevice() {
  const local = new Map<string, string>()
  const indexed = new Map<string, unknown>()
  let runs = 0
  const pageStorage: PageStorage = {
    getItem: (key) => local.get(key) ?? null,
    setItem: (key, text) => void local.set(key, text),
    removeItem: (key) => void local.delete(key),
    keys: () => [...local.keys()],
  }
  // A call made while the store is silent never settles, even if `isSilent` is switched off later,
  // and its change is not made.
  const answer = async <Result>(act: () => Result) => {
    if (device.isSilent) await new Promise(() => {})
    return act()
  }
  const indexedStore = {
    getItem: (key: string) => answer(() => structuredClone(indexed.get(key) ?? null)),
    setItem(key: string, value: unknown) {
      // Copied on the way in, as on the way out, so that later changes to the caller's object
      // don't reach the store.
      const copy = structuredClone(value)
      return answer(() => void indexed.set(key, copy))
    },
    removeItem: (key: string) => answer(() => void indexed.delete(key)),
  } as unknown as IndexedStore

  const device = {
    local,
    indexed,
    read: (key: string) => indexed.get(key) as Record<string, unknown>,
    isFull: false,
    /** The indexed store owes every answer. */
    isSilent: false,
    /** What an ended run still wants to write is lost. */
    startCache() {
      // Each start ends the run before it: once `runs` is 2, the cache of run 1 gets null for its
      // writes and stores nothing.
      runs += 1
      const run = runs
      const cache = new AuthCacheService(pageStorage, indexedStore)
      const write = cache.setItems.bind(cache)
      cache.setItems = async (values) => {
        if (device.isFull) throw new DOMException('No room', 'QuotaExceededError')
        return run === runs ? write(values) : null
      }
      return cache
    },
    startCacheFactory: () =>
      buildPersistentCacheFactory(pageStorage, angular.injector(['ng']).get('$cacheFactory')),
  }
  return device
}
