import { isBranch, type Value } from './value'

/** Stand for "before every key" and "after every key" in a query's bounds. */
export const FIRST_KEY = '[MIN_NAME]'
export const LAST_KEY = '[MAX_NAME]'

const WHOLE_NUMBER = /^-?0*\d{1,10}$/

function asNumber(key: string) {
  const number = WHOLE_NUMBER.test(key) ? Number(key) : Number.NaN
  return Math.abs(number) <= 2 ** 31 ? number : Number.NaN
}

/** Whole numbers first, by size, then the other keys as texts. */
export function compareKeys(a: string, b: string): number {
  if (a === b) return 0
  if (a === FIRST_KEY || b === LAST_KEY) return -1
  if (b === FIRST_KEY || a === LAST_KEY) return 1
  const [first, second] = [asNumber(a), asNumber(b)]
  if (Number.isNaN(first) && Number.isNaN(second)) return a < b ? -1 : 1
  if (Number.isNaN(first)) return 1
  if (Number.isNaN(second)) return -1
  return first - second || a.length - b.length
}

const KINDS = ['nothing', 'boolean', 'number', 'string', 'object']
const kind = (value: Value | null) => KINDS.indexOf(value === null ? 'nothing' : typeof value)

/** Nothing, then false, true, numbers, texts, and records, which are all equal. */
export function compareValues(a: Value | null, b: Value | null): number {
  const difference = kind(a) - kind(b)
  if (difference !== 0 || a === null || b === null || isBranch(a) || isBranch(b)) return difference
  return a < b ? -1 : a > b ? 1 : 0
}
