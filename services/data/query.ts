import { compareKeys, compareValues, FIRST_KEY, LAST_KEY } from './order'
import { type Branch, InvalidData, isBranch, newBranch, type Value } from './value'

/** A query as the client library sends it. */
export interface Query {
  /** What to order by: ".key", ".value", ".priority" or a child path. */
  i?: string
  /** Start: value, key, and whether they are part of the result. */
  sp?: Value | null
  sn?: string
  sin?: boolean
  /** End, likewise. */
  ep?: Value | null
  en?: string
  ein?: boolean
  /** Limit, and the side that it counts from. */
  l?: number
  vf?: 'l' | 'r'
}

/** Each record is looked at by that path, several times. */
const LONGEST_INDEX = 768

const KINDS: Record<keyof Query, string[]> = {
  i: ['string'],
  sp: ['string', 'number', 'boolean', 'object'],
  sn: ['string'],
  sin: ['boolean'],
  ep: ['string', 'number', 'boolean', 'object'],
  en: ['string'],
  ein: ['boolean'],
  l: ['number'],
  vf: ['string'],
}

/** Nothing for a query that selects all. */
export function toQuery(input: unknown): Query | undefined {
  if (typeof input !== 'object' || input === null) return undefined
  for (const [name, value] of Object.entries(input))
    if (!KINDS[name as keyof Query]?.includes(typeof value)) throw new InvalidData('No such query')
  const { i: index = '' }: Query = input
  if (index.length > LONGEST_INDEX) throw new InvalidData('No such query')
  return Object.keys(input).length > 0 ? input : undefined
}

type Entry = [key: string, value: Value]

const isSet = (bound: unknown) => bound !== undefined

function orderBy({ i: index = '.priority' }: Query) {
  if (index === '.key') return (key: string) => key
  if (index === '.value') return (_key: string, value: Value) => value
  if (index === '.priority') return () => null
  const path = index.split('/').filter((part) => part !== '')
  return (_key: string, value: Value) =>
    path.reduce<Value | null>((node, part) => (isBranch(node) ? (node[part] ?? null) : null), value)
}

/** The children of a node that a query selects. */
export function select(node: Value | null, query: Query): Branch {
  const selected = newBranch()
  if (!isBranch(node)) return selected
  const by = orderBy(query)
  const byKey = query.i === '.key'

  const compare = (a: Entry, value: Value | null, key: string) =>
    (byKey ? 0 : compareValues(by(...a), value)) || compareKeys(a[0], key)
  const startKey = byKey ? String(query.sp) : (query.sn ?? FIRST_KEY)
  const endKey = byKey ? String(query.ep) : (query.en ?? LAST_KEY)
  const follows = (entry: Entry) => {
    const place = compare(entry, query.sp ?? null, startKey)
    return place > 0 || (place === 0 && query.sin !== false)
  }
  const precedes = (entry: Entry) => {
    const place = compare(entry, query.ep ?? null, endKey)
    return place < 0 || (place === 0 && query.ein !== false)
  }

  let entries = Object.entries(node)
  if (isSet(query.sp)) entries = entries.filter(follows)
  if (isSet(query.ep)) entries = entries.filter(precedes)
  if (query.l !== undefined) {
    entries.sort((a, b) => compare(a, by(...b), b[0]))
    entries = query.vf === 'r' ? entries.slice(-query.l) : entries.slice(0, query.l)
  }
  for (const [key, value] of entries) selected[key] = value
  return selected
}
