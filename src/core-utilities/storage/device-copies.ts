import type { IndexedStore } from '~/platform/indexed-store'
import { copyStorage } from './indexed-stores'

/**
 * The device's copies of a list by the ids of its parents, or of records by their own: a page opens with
 * them at once, also without a network.
 */
export const keepCopies = (prefix: string, localForage: IndexedStore = copyStorage) => ({
  localForage,
  getKey: (id: string) => `${prefix}/${id}`,
})
