/*
 * Reads the upload table and the key counter from one cache and hands them over together. Both
 * stay stored until the caller uses `remove`, so a takeover that fails halfway can read them
 * again.
 */
import { isRecord } from '~/core-utilities/is-record'
import type { Services } from '~/platform/services'
import type { UploadTable } from './pending-upload'

const CACHE_ID = 'persistent-file-uploader-cache'
const FILES = `${CACHE_ID}-FILE_DATA`
const COUNTER = `${CACHE_ID}-COUNTER`

/** What an earlier version of the app has left; null where it left nothing. */
export function readOlderUploads(caches: Services['$persistentCacheFactory']) {
  const cache = caches.get(CACHE_ID) ?? caches(CACHE_ID, { useLocalStorage: true })
  const files = cache.get<UploadTable>(FILES)
  const counter = cache.get<number>(COUNTER) ?? null
  // An empty table counts as none, but a counter of 0 counts as something: `{}` with 0 gives
  // `files: null, counter: 0`.
  const hasFiles = isRecord(files) && Object.keys(files).length > 0
  if (!hasFiles && counter === null) return null
  return {
    files: hasFiles ? files : null,
    counter,
    remove() {
      cache.remove(FILES)
      cache.remove(COUNTER)
      cache.flush?.()
    },
  }
}
