import type { IndexedStore } from '~/platform/indexed-store'
import { openGuardedStore } from './guarded-store'

export interface LruStoreSettings {
  /** The database. */
  name: string
  storeName: string
  /** The most entries that the store keeps; the least recently used are dropped first. */
  cacheSize: number
  /** The name of the store that records when each entry was last used. */
  lruIndex: string
}

let lastMoment = 0

/** The time in ms, but never the same twice, so that uses in quick succession keep their order. */
const nextMoment = () => {
  lastMoment = Math.max(Date.now(), lastMoment + 1)
  return lastMoment
}

/** A store that keeps a bounded number of entries: those used last. */
export function openLruStore(settings: LruStoreSettings): IndexedStore {
  const values = openGuardedStore(settings.name, settings.storeName)
  const uses = openGuardedStore(settings.name, settings.lruIndex)

  const removeItem = async (key: string) => {
    await Promise.all([values.removeItem(key), uses.removeItem(key)])
  }

  const dropStalest = async () => {
    const moments = await uses.entries<number>()
    const freshestFirst = moments.sort(([, a], [, b]) => b - a)
    await Promise.all(freshestFirst.slice(settings.cacheSize).map(([key]) => removeItem(key)))
  }

  return {
    ...values,
    async getItem<Value>(key: string) {
      const value = await values.getItem<Value>(key)
      // The reader need not wait for this; a use that goes unrecorded does no harm.
      if (value !== null) uses.setItem(key, nextMoment()).catch(() => {})
      return value
    },
    async setItem(key, value) {
      // In this order no value can be left behind that the index does not know.
      await uses.setItem(key, nextMoment())
      await values.setItem(key, value)
      await dropStalest()
      return value
    },
    removeItem,
    async clear() {
      await Promise.all([values.clear(), uses.clear()])
    },
  }
}
