import { closeSync, fsyncSync, openSync, writeFileSync } from 'node:fs'
import { type Change, join, type Tree } from './tree'
import { isBranch, type Value } from './value'

/** In characters, about: as much as one damaged line may take along. */
const LARGEST_PART = 64 * 1024

/** Changes nothing, and tells that nothing is missing before it. */
export const LAST_LINE = '[]'

/** What is left of so much room, looked at only until there is none. */
function roomAfter(value: Value, room: number) {
  if (!isBranch(value)) return room - String(value).length
  let left = room
  for (const key in value) {
    left = roomAfter(value[key] as Value, left - key.length)
    if (left < 0) break
  }
  return left
}

/** The changes that make a value anew. */
function* partsOf(path: string, value: Value): Generator<Change> {
  if (!isBranch(value) || roomAfter(value, LARGEST_PART) >= 0) yield [path, value]
  else for (const [key, item] of Object.entries(value)) yield* partsOf(join(path, key), item)
}

/** Writes all data in the form of the log's lines. */
export function writeSnapshot(path: string, tree: Tree) {
  const file = openSync(path, 'w', 0o600)
  try {
    for (const part of partsOf('', tree.get('') as Value))
      writeFileSync(file, `${JSON.stringify([part])}\n`)
    writeFileSync(file, `${LAST_LINE}\n`)
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
}
