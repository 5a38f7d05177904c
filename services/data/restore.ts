import { type Change, join, toPath } from './tree'
import { type Branch, isBranch, isKey, newBranch, type Value } from './value'

type SetAside = (path: string, item: unknown) => void

const isStorable = (item: unknown) =>
  ['string', 'boolean', 'object'].includes(typeof item) || Number.isFinite(item)

function restoreIn(path: string, stored: object, setAside: SetAside): Branch {
  const branch = newBranch()
  for (const [key, item] of Object.entries(stored)) {
    const place = join(path, key)
    if (!isKey(key) || item === null || !isStorable(item)) setAside(place, item)
    else branch[key] = isBranch(item) ? restoreIn(place, item, setAside) : (item as Value)
  }
  return branch
}

/** All data as a file of the server's own holds them, whatever the limits for new data are by now. */
export const restoreAll = (text: string, setAside: SetAside) =>
  restoreIn('', JSON.parse(text), setAside)

/** Likewise the changes of one transaction, which stand or fall together. */
export const restoreChanges = (text: string): Change[] =>
  (JSON.parse(text) as unknown[]).map((change) => {
    const refuse = (place: string) => {
      throw new Error(`"${place}" can't be stored.`)
    }
    if (!Array.isArray(change) || toPath(String(change[0])) !== change[0]) refuse(String(change))
    const [path, item] = change as Change
    return [path, item === null ? null : (restoreIn('', { item }, refuse).item ?? null)]
  })
