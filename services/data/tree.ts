import { type Branch, InvalidData, isBranch, isKey, newBranch, toValue, type Value } from './value'

/** One write: what shall stand at a path; null removes it. */
export type Change = [path: string, value: Value | null]

/** "/a//b/" names the same place as "a/b"; a key that can't exist makes the path unusable. */
export function toPath(text: string): string | null {
  const keys = text.split('/').filter((key) => key !== '')
  return keys.every(isKey) ? keys.join('/') : null
}

/** What shall stand at a path, in its storable form. */
export function toChange(path: string, input: unknown, stored: Value | null): Change {
  if (toPath(path) !== path) throw new InvalidData(`Nothing can stand at "${path}".`)
  return [path, toValue(input, stored, path === '' ? 0 : path.split('/').length)]
}

export const join = (...parts: string[]) => parts.filter((part) => part !== '').join('/')

/** All data, in memory. A path is keys joined by "/"; the empty path is the whole tree. */
export class Tree {
  private root = newBranch()
  /** How many keys a branch has. To count thousands again for each one that goes takes seconds. */
  private readonly sizes = new WeakMap<Branch, number>()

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
        next = newBranch()
        this.put(parent, key, next)
      }
      parents.push(next)
    }
    const node = parents[keys.length] as Branch
    undo ??= [path, node[last] ?? null]
    this.put(node, last, value)
    if (value !== null) return undo
    for (let depth = keys.length; depth > 0 && this.isEmpty(parents[depth] as Branch); depth--)
      this.put(parents[depth - 1] as Branch, keys[depth - 1] as string, null)
    return undo
  }

  private put(branch: Branch, key: string, value: Value | null) {
    const size = this.sizes.get(branch)
    if (size !== undefined)
      this.sizes.set(branch, size + Number(value !== null) - Number(key in branch))
    if (value === null) delete branch[key]
    else branch[key] = value
  }

  private isEmpty(branch: Branch) {
    const size = this.sizes.get(branch) ?? Object.keys(branch).length
    this.sizes.set(branch, size)
    return size === 0
  }
}
