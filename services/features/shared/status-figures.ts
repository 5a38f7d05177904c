import type { Branch } from '../../model'

/** The figures that tasks or requirements are counted in: that of all, and that of their status. */
export const countByStatus =
  (prefix: 'task' | 'req') =>
  ({ status }: Branch) => {
    const words = String(status).split('_')
    const name = words.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join('')
    return [`${prefix}Count`, prefix + name]
  }
