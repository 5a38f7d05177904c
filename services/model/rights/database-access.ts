import { type Change, Tree } from '../../data/tree'
import { copy, isBranch, isSame, type Value } from '../../data/value'
import type { Faults } from '../../faults'
import type { Collection, Context, DatabaseNode, Surroundings } from '../feature'
import { matchStart } from '../path-pattern'
import { judge } from '../records/judge'
import { writeRecord } from '../records/records'
import { denied, invalid } from '../service-error'
import { isAllowed } from './permissions'

/** What would stand in a place. Where that decides nothing, nobody copies all that is there already. */
type Draft = () => Value | null

/** A place that is written as a whole, and what holds there. */
interface Place {
  path: string
  read(context: Context): boolean
  /** Refuses by an error what can't stand there. */
  check(context: Context, after: Draft, before: Value | null): void
  /** Records take more than their data; elsewhere the changes are written as they are. */
  write?(context: Context, after: Value | null): void
}

/** Who may see and change what in the database. What no feature speaks of is closed. */
export class DatabaseAccess {
  private readonly nodes: { node: DatabaseNode; pattern: string[] }[]

  constructor(
    private readonly surroundings: Surroundings,
    private readonly faults: Pick<Faults, 'refuses'>,
  ) {
    this.nodes = surroundings.model.nodes.map((node) => ({ node, pattern: node.path.split('/') }))
  }

  mayRead(uid: string | null, path: string) {
    if (this.faults.refuses(path)) return false
    return this.placeOf(path)?.read(this.contextOf(uid)) ?? false
  }

  /** Refuses by an error what could not be written now. */
  assertWritable(uid: string | null, changes: Change[]) {
    const context = this.contextOf(uid)
    for (const [place, own] of this.byPlace(changes))
      place.check(context, this.draft(place, own), context.store.read(place.path))
  }

  /** Writes all changes or none: a record is judged as it will stand, not field by field. */
  write(uid: string | null, changes: Change[]) {
    const context = this.contextOf(uid)
    const { store } = context
    store.transaction(() => {
      for (const [place, own] of this.byPlace(changes)) {
        const after = this.draft(place, own)
        if (place.write) place.write(context, after())
        else {
          place.check(context, after, store.read(place.path))
          store.write(own)
        }
      }
    })
  }

  private byPlace(changes: Change[]) {
    const places = new Map<string, [Place, Change[]]>()
    for (const change of changes) {
      const [path] = change
      const place = this.placeOf(path)
      if (!place || this.faults.refuses(path)) throw denied()
      const known = places.get(place.path)
      if (known) known[1].push(change)
      else places.set(place.path, [place, [change]])
    }
    return places.values()
  }

  private draft({ path: place }: Place, changes: Change[]): Draft {
    return () => {
      const tree = new Tree()
      tree.set(place, copy(this.surroundings.store.read(place)))
      for (const [path, value] of changes) tree.set(path, copy(value))
      return tree.get(place)
    }
  }

  private contextOf(uid: string | null): Context {
    return { ...this.surroundings, uid: uid ?? '' }
  }

  private placeOf(path: string): Place | null {
    const { model } = this.surroundings
    const keys = path.split('/')
    for (const { node, pattern } of this.nodes) {
      const place = nodePlace(node, pattern, keys)
      if (place) return place
    }
    const [name = '', id] = keys
    if (id === undefined) return null
    const collection = model.collections.get(name)
    if (collection) return recordPlace(collection, id)
    const owner = model.collections.get(name.replace(/-(meta|metrics)$/, ''))
    return owner ? listPlace(owner, id, keys) : null
  }
}

function nodePlace(node: DatabaseNode, pattern: string[], keys: string[]): Place | null {
  const named = matchStart(pattern, keys)
  if (!named) return null
  return {
    path: keys.slice(0, pattern.length).join('/'),
    read: (context) => node.read?.(context, named) ?? false,
    check(context, after, before) {
      if (!node.write?.(context, named, after, before)) throw denied()
    },
  }
}

function recordPlace(collection: Collection, id: string): Place {
  const path = `${collection.name}/${id}`
  const toRecord = (value: Value | null) => {
    if (value !== null && !isBranch(value)) throw invalid(`${path} must be a record.`)
    return value
  }
  return {
    path,
    /** That there is no such record is no secret. */
    read(context) {
      const record = context.store.read(path)
      if (!isBranch(record)) return context.uid !== ''
      return isAllowed(context, collection, 'read', record, id)
    },
    check: (context, after) => void judge(context, { collection, id, wanted: toRecord(after()) }),
    write: (context, after) => writeRecord(context, collection, id, toRecord(after)),
  }
}

/** What the server keeps around a record: its lists, channels and figures. */
function listPlace(owner: Collection, id: string, keys: string[]): Place {
  const [name = '', , kind, list = '', entry] = keys
  const record = recordPlace(owner, id)
  // Nobody needs a right to ask for their own.
  const isOwn = ({ uid }: Context) =>
    uid !== '' && (kind === 'acl' ? list === uid : list === 'members' && entry === uid)
  const read = (context: Context) => isOwn(context) || record.read(context)
  const isEntry = name.endsWith('-meta') && kind === 'links' && entry !== undefined
  return {
    path: isEntry ? keys.slice(0, 5).join('/') : keys.join('/'),
    read,
    check(context, after, before) {
      // The server keeps the lists; clients that write an entry as well only repeat it.
      if (!isEntry || !read(context) || !isSame(after(), before)) throw denied()
    },
  }
}
