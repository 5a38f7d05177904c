import type angular from 'angular'
import { onPageHide } from '~/core-utilities/page-life'
import { pageStorage } from '~/core-utilities/storage'
import { injectable } from '~/platform/services'
import {
  type CacheInfo,
  type CacheOptions,
  PersistentCache,
  STORAGE_CACHE_ID,
} from './persistent-cache'

/** What a persistent cache and the memory-only one in its place have in common, and more. */
export interface DeviceCache {
  get<Value>(key: string): Value | undefined
  put<Value>(key: string, value: Value): Value | undefined
  remove(key: string): void
  removeAll(): void
  destroy(): void
  info(): object
  /** Absent from a memory-only cache, like those below. */
  getAll?(): Record<string, unknown>
  size?(): number
  flush?(): void
}

export interface PersistentCacheFactory {
  /** Callers first ask `get` for the cache: one that exists already cannot be made again. */
  (cacheId: string, options?: CacheOptions): DeviceCache
  get(cacheId: string): DeviceCache | undefined
  info(): Record<string, CacheInfo>
  /** Removes the stored form of all caches. Those in use go on and store their next change. */
  destroyAll(): void
}

declare module '~/platform/services' {
  interface Services {
    $cacheFactory: angular.ICacheFactoryService
    $persistentCacheFactory: PersistentCacheFactory
  }
}

export function buildPersistentCacheFactory(
  storage: typeof pageStorage,
  $cacheFactory: angular.ICacheFactoryService,
): PersistentCacheFactory {
  const caches = new Map<string, PersistentCache>()

  const create = (cacheId: string, options: CacheOptions = {}) => {
    if (options.useLocalStorage === false || !storage) return $cacheFactory(cacheId) as DeviceCache
    if (caches.has(cacheId))
      throw new Error(`$persistentCacheFactory: CacheId ${cacheId} is already taken!`)
    const cache = new PersistentCache(cacheId, options, storage, {
      destroyAll,
      forget: (id) => caches.delete(id),
      all: () => caches.values(),
    })
    caches.set(cacheId, cache)
    return cache as DeviceCache
  }

  const destroyAll = () => {
    caches.clear()
    for (const key of storage?.keys() ?? [])
      if (key.includes(STORAGE_CACHE_ID)) storage?.removeItem(key)
  }

  onPageHide(() => {
    for (const cache of caches.values()) cache.flushChanges()
  })

  return Object.assign(create, {
    get: (cacheId: string) =>
      (caches.get(cacheId) ?? $cacheFactory.get(cacheId)) as DeviceCache | undefined,
    info: () => Object.fromEntries([...caches].map(([id, cache]) => [id, cache.info()])),
    destroyAll,
  })
}

export class PersistentCacheFactoryProvider {
  $get = injectable(['$cacheFactory'], ($cacheFactory) =>
    buildPersistentCacheFactory(pageStorage, $cacheFactory),
  )
}
