import { serverNow } from '~/core-utilities/server-time'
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
  lastMoment = Math.max(serverNow(), lastMoment + 1)
  return lastMoment
}

/** A store that keeps a bounded number of copies: those used last. */
export function openLruStore(settings: LruStoreSettings): IndexedStore {
  const { name, storeName, lruIndex } = settings
  const values = openGuardedStore(name, storeName, { holdsCopies: true })
  const uses = openGuardedStore(name, lruIndex, { holdsCopies: true })

  /** Settled once each read so far has noted its use: a note that comes late would outlive the entry. */
  let noted: Promise<unknown> = Promise.resolve()

  const removeItem = async (key: string) => {
    await noted
    await Promise.all([values.removeItem(key), uses.removeItem(key)])
  }

  const dropStalest = async () => {
    const moments = await uses.entries<number>()
    const freshestFirst = moments.sort(([, a], [, b]) => b - a)
    await Promise.all(freshestFirst.slice(settings.cacheSize).map(([key]) => removeItem(key)))
  }

  return {
    ...values,
    getItem<Value>(key: string) {
      const reading = values.getItem<Value>(key)
      const noting = reading
        .then((value) => (value === null ? null : uses.setItem(key, nextMoment())))
        // A use that goes unrecorded does no harm.
        .catch(() => {})
      noted = Promise.all([noted, noting])
      return reading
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
      await noted
      await Promise.all([values.clear(), uses.clear()])
    },
  }
}
