/*
 * Moves values between requests and stored records, guided by the field declarations of a
 * collection. On the way in, readFields keeps only the declared members that a client may set and
 * throws at the first one that doesn't fit; startValues supplies the declared defaults, and
 * assertComplete refuses a record with a required field still empty. On the way out, showFields
 * works on a copy, so the stored record stays as it is.
 */
import type { Branch, Value } from '../data/value'
import { isBranch } from '../data/value'
import type { Collection, Field, Input } from './feature'
import { linkIn, linkTo } from './links'
import { invalid } from './service-error'

const readers: Record<Field['type'], (value: unknown, field: Field) => unknown> = {
  text: (value) => (typeof value === 'string' ? value : undefined),
  number: (value) => (typeof value === 'number' && Number.isFinite(value) ? value : undefined),
  boolean: (value) => (typeof value === 'boolean' ? value : undefined),
  // A string is taken for JSON text already and isn't checked here; parse copes with unreadable
  // text when it is shown.
  json: (value) => (typeof value === 'string' ? value : JSON.stringify(value)),
  link: (value, { to }) =>
    typeof value === 'string' && to ? linkTo(to, value) : linkIn({ value } as Branch, 'value'),
}

/** The members of a request that a client may set, in their stored form; others are passed over. */
export function readFields({ name, fields }: Collection, input: Input) {
  const changes: Record<string, unknown> = {}
  for (const [key, field] of Object.entries(fields)) {
    const value = input[key] ?? (field.from && input[field.from])
    // Null counts as given and clears the field, while an absent member leaves no entry in the
    // changes.
    const isGiven = key in input || (field.from !== undefined && field.from in input)
    if (field.isFixed || !isGiven) continue
    // 0 and false are values and don't clear anything.
    const isCleared = value === null || value === undefined || value === ''
    changes[key] = isCleared ? null : readers[field.type](value, field)
    if (changes[key] === undefined || (isCleared && field.required))
      throw invalid(`"${key}" of ${name} can't be ${JSON.stringify(value)}.`)
  }
  return changes
}

/** What a new record holds before anything is set. */
export function startValues({ fields }: Collection) {
  const starting = Object.entries(fields).map(([key, { start }]) => [
    key,
    typeof start === 'function' ? start() : start,
  ])
  return Object.fromEntries(starting.filter(([, value]) => value !== undefined))
}

export function assertComplete({ name, fields }: Collection, record: Record<string, unknown>) {
  for (const [key, { required }] of Object.entries(fields))
    if (required && (record[key] ?? null) === null) throw invalid(`${name} need "${key}".`)
}

/** A stored record in its REST form, where JSON texts are data again. */
export function showFields({ fields }: Collection, record: Branch): Branch {
  const shown = { ...record }
  for (const [key, { type }] of Object.entries(fields)) {
    const text = record[key]
    if (type === 'json' && typeof text === 'string') shown[key] = parse(text)
  }
  return shown
}

/**
 * Text that holds no branch comes back unchanged: "12" is valid JSON but stays the text "12".
 */
function parse(text: string): Value {
  try {
    const value = JSON.parse(text)
    return isBranch(value) ? value : text
  } catch {
    return text
  }
}
