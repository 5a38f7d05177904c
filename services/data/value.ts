export type Leaf = string | number | boolean
export type Value = Leaf | Branch
export interface Branch {
  [key: string]: Value
}

/** What a caller handed in can't be stored. */
export class InvalidData extends Error {}

const DEEPEST = 32
const LONGEST_KEY = 768
// biome-ignore lint/suspicious/noControlCharactersInRegex: no key may hold a control character
const ILLEGAL_IN_KEY = /[.#$[\]/\u0000-\u001f\u007f]/

/** Without a prototype, so that "constructor" or "__proto__" is a key like any other. */
export const newBranch = (): Branch => Object.create(null)

export const isBranch = (value: unknown): value is Branch =>
  typeof value === 'object' && value !== null

const isEmpty = (branch: Branch) => {
  for (const _ in branch) return false
  return true
}

export function isSame(a: Value | null, b: Value | null): boolean {
  if (!isBranch(a) || !isBranch(b)) return a === b
  const keys = Object.keys(a)
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => isSame(a[key] ?? null, b[key] ?? null))
  )
}

export const isKey = (key: string) =>
  key !== '' && key.length <= LONGEST_KEY && !ILLEGAL_IN_KEY.test(key)

/** Of what is stored, however deep it is. */
export function copy<Stored extends Value | null>(value: Stored): Stored
export function copy(value: Value | null) {
  if (!isBranch(value)) return value
  const branch = newBranch()
  for (const [key, item] of Object.entries(value)) branch[key] = copy(item)
  return branch
}

/** What the server fills in for a placeholder: its clock, or the next state of a counter. */
function serverValue(placeholder: unknown, stored: Value | null): Value {
  if (placeholder === 'timestamp') return Date.now()
  if (typeof placeholder === 'object' && placeholder !== null && 'increment' in placeholder) {
    const step = Number(placeholder.increment)
    if (Number.isFinite(step)) return (typeof stored === 'number' ? stored : 0) + step
  }
  throw new InvalidData('Unknown server value.')
}

/**
 * The storable form of what a caller sent: lists by index, no nulls, no empty records, and the
 * server's own values filled in. Null when nothing is left. The depth is that of its place in all data.
 */
export function toValue(input: unknown, stored: Value | null = null, depth = 0): Value | null {
  if (input === null || input === undefined) return null
  if (depth > DEEPEST) throw new InvalidData('The data is nested too deeply.')
  if (typeof input === 'string' || typeof input === 'boolean') return input
  if (typeof input === 'number' && Number.isFinite(input)) return input
  if (typeof input !== 'object') throw new InvalidData(`A ${typeof input} can't be stored.`)
  if ('.sv' in input) return serverValue(input['.sv'], stored)
  if ('.value' in input) return toValue(input['.value'], stored, depth + 1)

  const branch = newBranch()
  for (const [key, item] of Object.entries(input)) {
    if (key === '.priority') continue
    if (!isKey(key)) throw new InvalidData(`"${key}" can't be a key.`)
    const value = toValue(item, isBranch(stored) ? (stored[key] ?? null) : null, depth + 1)
    if (value !== null) branch[key] = value
  }
  return isEmpty(branch) ? null : branch
}
