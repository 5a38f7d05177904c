import type { Store } from '../../data/store'
import { type Branch, isBranch } from '../../model'

/** The figures that tasks or requirements are counted in: that of all, and that of their status. */
export const countByStatus =
  (prefix: 'task' | 'req') =>
  ({ status }: Branch) => {
    const words = String(status).split('_')
    const name = words.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join('')
    return [`${prefix}Count`, prefix + name]
  }

const NONE = { reqCount: 0, reqCancelled: 0, reqSubmitted: 0, reqApproved: 0 }

/** What lists tell of the requirements below a record. The database leaves out what it never counted. */
export function readMetrics(store: Store, collection: string, id: string) {
  const figures = store.read(`${collection}-metrics/${id}/data`)
  return isBranch(figures) ? { ...NONE, ...figures } : undefined
}
