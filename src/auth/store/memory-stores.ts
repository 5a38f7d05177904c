/*
 * Stands in for the indexed store with one Map, which all stores opened from the same
 * memoryStores() call share.
 */
import type { GroupedStore } from '~/platform/indexed-store'

/** For tests: takes the place of the device's database. */
export function memoryStores() {
  const values = new Map<string, unknown>()
  const store = {
    getItem: async (key: string) => values.get(key) ?? null,
    setItem: async (key: string, value: unknown) => void values.set(key, value),
    removeItem: async (key: string) => void values.delete(key),
    clear: async () => values.clear(),
    // The added slash keeps to whole path parts: 'a' finds 'a' and 'a/b', but not 'ab'.
    getGroup: async (key: string) =>
      [...values].filter(([name]) => `${name}/`.startsWith(`${key}/`)),
  } as unknown as GroupedStore
  return {
    openIndexedStore: () => store,
    emptyAllIndexedStores: async (isKept: (key: string) => boolean) => {
      for (const key of values.keys()) if (!isKept(key)) values.delete(key)
    },
  }
}
