import { areDeviceWritesStopped } from './device-writes'

export interface PageStorage extends Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> {
  keys(): string[]
}

function findStorage(name: 'localStorage' | 'sessionStorage') {
  try {
    return globalThis[name] ?? null
  } catch {
    // A browser that refuses storage to this site throws at the mere question.
    return null
  }
}

/** Only the wipe itself writes here; all others use `pageStorage`. */
export const unguardedStorage = findStorage('localStorage')

const guard = (storage: Storage): PageStorage => ({
  getItem: (key) => storage.getItem(key),
  setItem(key, text) {
    if (!areDeviceWritesStopped()) storage.setItem(key, text)
  },
  removeItem: (key) => storage.removeItem(key),
  keys: () => Array.from(storage, (_, index) => storage.key(index) as string),
})

/**
 * The page's local storage, or null where the browser offers none. A write throws when the storage
 * is full; while the device is being wiped it does nothing.
 */
export const pageStorage = unguardedStorage && guard(unguardedStorage)

const sessionStorage = findStorage('sessionStorage')

/** The same for what lives as long as the browser's tab, also when its page is loaded anew. */
export const tabStorage = sessionStorage && guard(sessionStorage)
