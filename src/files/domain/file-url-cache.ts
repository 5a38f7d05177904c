import { storage } from '~/core-utilities/storage'
import { injectable } from '~/platform/services'

const CACHE_ID = 'FileUrlCache'
/** Small, as an entry may hold a whole file. */
const CAPACITY = 100
const RUN_NUMBER_KEY = 'session'

export interface LocalFile {
  /** A data URL, or where the file lies on the device. */
  url?: string | null
  /** The run of the app that stored it. */
  session?: number
}

/** Keys are upload keys and file ids. */
export interface FileUrlCache {
  get(key: string | number): LocalFile | null
  has(key: string | number): boolean
  put(key: string | number, entry?: LocalFile | null): LocalFile | undefined
  remove(key: string | number): void
  removeAll(): void
  destroy(): void
}

function countRun() {
  const last = storage.get<number>(RUN_NUMBER_KEY)
  const run = last === null ? 0 : last + 1
  storage.set(RUN_NUMBER_KEY, run)
  return run
}

/**
 * Where the pictures lie that this run of the app is uploading or has uploaded, by their upload key
 * and then by their file id: so a new picture shows at once.
 */
export const buildFileUrlCache = injectable(['$cacheFactory'], ($cacheFactory): FileUrlCache => {
  const cache = $cacheFactory.get(CACHE_ID) ?? $cacheFactory(CACHE_ID, { capacity: CAPACITY })
  const session = countRun()
  const get: FileUrlCache['get'] = (key) => {
    const entry = cache.get<LocalFile>(`${key}`)
    return entry?.session === session ? entry : null
  }
  return {
    get,
    has: (key) => get(key) !== null,
    put: (key, entry) =>
      entry ? cache.put(`${key}`, Object.assign(entry, { session })) : undefined,
    remove: (key) => cache.remove(`${key}`),
    removeAll: () => cache.removeAll(),
    destroy: () => cache.destroy(),
  }
})

declare module '~/platform/services' {
  interface Services {
    FileUrlCache: FileUrlCache
  }
}
