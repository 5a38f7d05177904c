import { type Branch, isBranch, isEmpty, isKey, newBranch, type Value } from './value'

/** One write: what shall stand at a path; null removes it. */
export type Change = [path: string, value: Value | null]

/** "/a//b/" names the same place as "a/b"; a key that can't exist makes the path unusable. */
export function toPath(text: string): string | null {
  const keys = text.split('/').filter((key) => key !== '')
  return keys.every(isKey) ? keys.join('/') : null
}

export const join = (...parts: string[]) => parts.filter((part) => part !== '').join('/')

/** All data, in memory. A path is keys joined by "/"; the empty path is the whole tree. */
export class Tree {
  private root = newBranch()

  get(path: string): Value | null {
    let node: Value = this.root
    if (path === '') return node
    for (const key of path.split('/')) {
      const next: Value | undefined = isBranch(node) ? node[key] : undefined
      if (next === undefined) return null
      node = next
    }
    return node
  }

  /** Gives back the change that would undo this one. */
  set(path: string, value: Value | null): Change {
    if (path === '') {
      const former = this.root
      this.root = isBranch(value) ? value : newBranch()
      return [path, former]
    }
    const keys = path.split('/')
    const last = keys.pop() as string
    const parents = [this.root]
    let undo: Change | undefined
    for (const [depth, key] of keys.entries()) {
      const parent = parents[depth] as Branch
      let next = parent[key]
      if (!isBranch(next)) {
        if (value === null) return [path, null]
        undo ??= [keys.slice(0, depth + 1).join('/'), next ?? null]
        next = parent[key] = newBranch()
      }
      parents.push(next)
    }
    const node = parents[keys.length] as Branch
    undo ??= [path, node[last] ?? null]
    if (value !== null) node[last] = value
    else {
      delete node[last]
      for (let depth = keys.length; depth > 0 && isEmpty(parents[depth] as Branch); depth--)
        delete (parents[depth - 1] as Branch)[keys[depth - 1] as string]
    }
    return undo
  }
}
