import type { IndexedStore } from '~/platform/indexed-store'

/** For tests: takes the place of the device's database. */
export function memoryStores() {
  const values = new Map<string, unknown>()
  const store = {
    getItem: async (key: string) => values.get(key) ?? null,
    setItem: async (key: string, value: unknown) => void values.set(key, value),
    removeItem: async (key: string) => void values.delete(key),
    clear: async () => values.clear(),
  } as unknown as IndexedStore
  return {
    openIndexedStore: () => store,
    emptyAllIndexedStores: async (keptKeys: readonly string[] = []) => {
      for (const key of values.keys()) if (!keptKeys.includes(key)) values.delete(key)
    },
  }
}
