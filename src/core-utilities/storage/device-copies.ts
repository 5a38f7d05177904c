import type { IndexedStore } from '~/platform/indexed-store'
import { asyncStorage } from './indexed-stores'

/**
 * The device's copies of a list by the ids of its parents, or of records by their own: a page opens with
 * them at once, also without a network.
 */
export const keepCopies = (prefix: string, localForage: IndexedStore = asyncStorage) => ({
  localForage,
  getKey: (id: string) => `${prefix}/${id}`,
})
