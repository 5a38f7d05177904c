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
