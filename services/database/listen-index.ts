/*
 * Keeps listens in a tree with one place per key of a path, so that a change is matched by walking
 * its path instead of testing each listen. Listens above the change are met on the way down, those
 * at or below it are gathered from the subtree that the walk ends in. Places are built by adding
 * and pruned by removing, which finds a listen by its path, so that path has to stay the same in
 * between. Matches go into a map of their own, so listens may be removed while a caller works
 * through the result.
 */
import type { Change } from '../data/tree'

interface Place<Listen, Owner> {
  listens: Map<Listen, Owner>
  below: Map<string, Place<Listen, Owner>>
}

interface Hit<Owner> {
  owner: Owner
  /** The changed paths: above, at or below the listen's own. */
  changed: string[]
}

/**
 * The root has no keys: ''.split('/') would give [''] and hang its listens one place too low.
 */
const keysOf = (path: string) => (path === '' ? [] : path.split('/'))
const newPlace = <Listen, Owner>(): Place<Listen, Owner> => ({
  listens: new Map(),
  below: new Map(),
})

/** Which listens hang where, so that a change finds its own among thousands. */
export class ListenIndex<Listen extends { path: string }, Owner> {
  private readonly root = newPlace<Listen, Owner>()

  add(listen: Listen, owner: Owner) {
    let place = this.root
    for (const key of keysOf(listen.path)) {
      let next = place.below.get(key)
      if (!next) {
        next = newPlace()
        place.below.set(key, next)
      }
      place = next
    }
    place.listens.set(listen, owner)
  }

  remove(listen: Listen) {
    // Parents are kept with the key taken from each, so that pruning can run from the deepest
    // place upwards.
    const way: [Place<Listen, Owner>, string][] = []
    let place: Place<Listen, Owner> | undefined = this.root
    for (const key of keysOf(listen.path)) {
      way.push([place, key])
      place = place.below.get(key)
      if (!place) return
    }
    place.listens.delete(listen)
    for (const [parent, key] of way.reverse()) {
      const child = parent.below.get(key)
      // A place still in use keeps its ancestors in use too, so the climb ends: with a listen at
      // a/b/c, removing the one at a/b prunes nothing.
      if (!child || child.listens.size > 0 || child.below.size > 0) return
      parent.below.delete(key)
    }
  }

  /** Each listen that sees one of the changes. */
  affectedBy(changes: Change[]) {
    const hits = new Map<Listen, Hit<Owner>>()
    const note = (place: Place<Listen, Owner>, path: string) => {
      for (const [listen, owner] of place.listens) {
        const hit = hits.get(listen)
        if (hit) hit.changed.push(path)
        else hits.set(listen, { owner, changed: [path] })
      }
    }
    const noteAll = (place: Place<Listen, Owner>, path: string) => {
      note(place, path)
      for (const next of place.below.values()) noteAll(next, path)
    }
    for (const path of outermost(changes)) {
      let place: Place<Listen, Owner> | undefined = this.root
      for (const key of keysOf(path)) {
        // Noted before the step down, so the place at the path itself is left to noteAll and gets
        // the path once.
        note(place, path)
        place = place.below.get(key)
        if (!place) break
      }
      if (place) noteAll(place, path)
    }
    return hits
  }
}

/** A path below another changed one says nothing new. */
function outermost(changes: Change[]) {
  const paths = new Set(changes.map(([path]) => path))
  const isCovered = (path: string) => {
    if (path === '') return false
    if (paths.has('')) return true
    // Cuts at slashes alone: of a, a/b and ab, the second is covered and the third is not.
    for (let end = path.lastIndexOf('/'); end > 0; end = path.lastIndexOf('/', end - 1))
      if (paths.has(path.slice(0, end))) return true
    return false
  }
  return [...paths].filter((path) => !isCovered(path))
}
