import { dequal } from 'dequal'
import { isPlainRecord } from '~/core-utilities/is-record'

type Members = Record<string, unknown>

interface Entry {
  requestId: string
}

/** Such as messages that wait to be sent. */
const isEntryList = (value: unknown): value is Entry[] =>
  Array.isArray(value) && value.every((entry) => typeof entry?.requestId === 'string')

const byRequestId = (entries: Entry[]) =>
  Object.fromEntries(entries.map((entry) => [entry.requestId, entry]))

function mergeMembers(stored: Members, before: Members, after: Members): Members {
  const names = Object.keys({ ...stored, ...after })
  const merged = names.map((name) => [name, mergeStored(stored[name], before[name], after[name])])
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined))
}

/**
 * Puts what one tab has changed, from `before` to `after`, on top of what is stored by now: other tabs
 * write there too. Records merge by their members, lists by the ids of their entries. What another tab
 * has removed stays so, unless this one has changed it since.
 */
export function mergeStored(stored: unknown, before: unknown, after: unknown): unknown {
  if (before === after || dequal(before, after)) return stored
  if (stored === undefined || after === undefined) return after
  if (isEntryList(stored) && isEntryList(after)) {
    const known = isEntryList(before) ? before : []
    return Object.values(mergeMembers(byRequestId(stored), byRequestId(known), byRequestId(after)))
  }
  if (!isPlainRecord(stored) || !isPlainRecord(after)) return after
  return mergeMembers(stored, isPlainRecord(before) ? before : {}, after)
}
