import { isServerTimestamp } from '~/platform/realtime-database'
import { sanitizeKey } from './keys'

/** Gives no value for what the database cannot hold; such members are left out. */
function clean(value: unknown, cleanDate: (date: Date) => unknown): unknown {
  if (value === null || isServerTimestamp(value)) return value
  if (typeof value === 'string' || typeof value === 'boolean') return value
  if (typeof value === 'number') return Number.isFinite(value) ? value : undefined
  if (value instanceof Date) return cleanDate(value)
  if (typeof value !== 'object') return undefined
  return Object.fromEntries(
    Object.entries(value)
      .filter(([key]) => !key.startsWith('$'))
      .map(([key, member]) => [sanitizeKey(key), clean(member, cleanDate)])
      .filter(([, member]) => member !== undefined),
  )
}

/** A copy with legal keys only and without hidden members; a list becomes a record by position. */
export const sanitizeObject = (data: unknown) => clean(data, (date) => date)

/** The same in the form that is written: the database holds dates as epoch milliseconds. */
export const toStoredValue = (data: unknown) =>
  clean(data, (date) => clean(date.getTime(), () => undefined))
