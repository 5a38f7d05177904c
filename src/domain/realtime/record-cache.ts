import angular from 'angular'
import type { DeviceCache, PersistentCacheFactory } from '~/core-utilities/persistent-cache'
import type { DatabaseReference } from '~/platform/realtime-database'

const CAPACITY = 25000

/**
 * The raw values of a location's children as last received, by key. Everyone who follows the same
 * location shares one cache; its values are shared too, so copy them before changing them.
 */
export function getRecordCache(
  caches: PersistentCacheFactory,
  location: DatabaseReference,
): DeviceCache {
  const cacheId = location.toString()
  return caches.get(cacheId) ?? caches(cacheId, { capacity: CAPACITY })
}

/** Each change has the whole cache written to the device, so what is known already is left alone. */
export function keepRecord(cache: DeviceCache, key: string, raw: unknown) {
  if (!angular.equals(cache.get(key), raw)) cache.put(key, raw)
}
