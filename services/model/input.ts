import type { IncomingMessage } from 'node:http'
import { isKey } from '../data/value'
import type { Input } from './feature'
import { invalid, notFound } from './service-error'

/** A text that a caller sent; an empty one for all else, which can't always be written as text. */
export const readText = (value: unknown) => (typeof value === 'string' ? value : '')

/** What stands behind the "?" of a request's address. */
export const queryOf = ({ url }: IncomingMessage) =>
  new URL(url ?? '', 'http://localhost').searchParams

/** An id is one key of the database and never a path. */
export function readId(id: unknown): string {
  if (typeof id !== 'string' || !isKey(id)) throw notFound()
  return id
}

/** As the client library makes them. The server joins two of them to longer ones, which are its own. */
const KEY = /^[\w-]{20}$/

/** The id that a client has chosen for a new record. */
export function readNewId(id: string) {
  if (!KEY.test(id)) throw invalid('A new record has another kind of id.')
  return id
}

/** Each of them once, however often a list names it. */
export function readIds(ids: unknown): string[] {
  if (ids === null || ids === undefined) return []
  if (!Array.isArray(ids)) throw invalid('A list of ids is expected.')
  return [...new Set(ids.map(readId))]
}

export const isRecord = (value: unknown): value is Input =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const DEEPEST = 100

/** What can be written as JSON again, wherever it is shown. */
export const isData = (value: unknown, levels = DEEPEST): boolean =>
  typeof value !== 'object' ||
  value === null ||
  (levels > 0 && Object.values(value).every((item) => isData(item, levels - 1)))

/** The record that a JSON text holds, if it does. */
export function parseRecord(text: unknown): Input | null {
  try {
    const value: unknown = JSON.parse(String(text))
    return isRecord(value) && isData(value) ? value : null
  } catch {
    return null
  }
}

/** Some commands carry their members once more as JSON text. */
export function readData(data: unknown): Input {
  const record = isRecord(data) ? data : parseRecord(data)
  if (!record) throw invalid('The command has no readable data.')
  return record
}
