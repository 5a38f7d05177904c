/*
 * Decides whether a user may read a path and whether a set of changes may be written. A path is
 * led to one rule: first from the nodes that features declare, then from a collection's record,
 * then from the `-meta` or `-metrics` data beside that record. Without a rule the answer is no.
 * Changes are first played through on drafts, one for each place that a rule covers, and each rule
 * then compares its draft with what the store holds. Nothing is written to the store here.
 */
import { type Change, Tree } from '../data/tree'
import { type Branch, isBranch, toValue, type Value } from '../data/value'
import type { Faults } from '../faults'
import type { Collection, Context, DatabaseNode, Surroundings } from './feature'
import { linkIn } from './links'
import { matchStart } from './path-pattern'

/** Where a right is asked for, and who may read and write there. */
interface Rule {
  /**
   * The path whose whole value `write` gets to judge, even when a change goes to something deeper
   * inside it.
   */
  place: string
  read(context: Context): boolean
  write(context: Context, after: Value | null, before: Value | null): boolean
}

const never = () => false
/**
 * Compares the JSON text, so the order of keys counts as well.
 */
const isSame = (a: Value | null, b: Value | null) => JSON.stringify(a) === JSON.stringify(b)

/** Who may see and change what in the database. What no feature speaks of is closed. */
export class ModelAccess {
  private readonly nodes: { node: DatabaseNode; pattern: string[] }[]

  constructor(
    private readonly surroundings: Surroundings,
    private readonly faults: Pick<Faults, 'refuses'>,
  ) {
    this.nodes = surroundings.model.nodes.map((node) => ({ node, pattern: node.path.split('/') }))
  }

  mayRead(uid: string | null, path: string) {
    // Comes before the rule, so a refused path stays closed even to those who have the right.
    if (this.faults.refuses(path)) return false
    return this.ruleFor(path)?.read(this.contextOf(uid)) ?? false
  }

  /** All changes or none: a new record is judged as it will stand, not field by field. */
  mayWrite(uid: string | null, changes: Change[]) {
    // Keyed by place, so changes to 'personnel/7/name' and 'personnel/7/email' meet in one draft
    // of 'personnel/7' and are judged once, together.
    const drafts = new Map<string, { rule: Rule; tree: Tree }>()
    for (const [path, value] of changes) {
      const rule = this.ruleFor(path)
      if (!rule || this.faults.refuses(path)) return false
      let draft = drafts.get(rule.place)
      if (!draft) {
        draft = { rule, tree: new Tree() }
        // The draft starts from the stored value; otherwise every field that a change leaves out
        // would look removed.
        draft.tree.set(rule.place, toValue(this.surroundings.store.read(rule.place)))
        drafts.set(rule.place, draft)
      }
      draft.tree.set(path, toValue(value))
    }
    const context = this.contextOf(uid)
    // Judging waits until all changes are in the drafts, as a half-filled new record could fail
    // its rule. The store still holds the state before.
    return [...drafts.values()].every(({ rule, tree }) =>
      rule.write(context, tree.get(rule.place), this.surroundings.store.read(rule.place)),
    )
  }

  private contextOf(uid: string | null): Context {
    // The rules know someone who isn't signed in by the empty uid.
    return { ...this.surroundings, uid: uid ?? '' }
  }

  private ruleFor(path: string): Rule | null {
    const { model } = this.surroundings
    const keys = path.split('/')
    // The first node that matches wins, so a feature has to list its longer or more exact paths
    // before the general ones, as 'users-meta/:uid/links/feed' before 'users-meta/:uid'.
    for (const { node, pattern } of this.nodes) {
      const rule = nodeRule(node, pattern, keys)
      if (rule) return rule
    }
    const [name = '', id, kind, list, entry] = keys
    // A bare collection name gets no rule here, so a collection can't be read as a whole unless a
    // node allows it.
    if (id === undefined) return null
    const collection = model.collections.get(name)
    if (collection) return recordRule(collection, id)
    // 'users-meta' leads to the collection 'users', whose record then decides who may read.
    const owner = model.collections.get(name.replace(/-(meta|metrics)$/, ''))
    if (!owner) return null
    const record = recordRule(owner, id)
    // Nobody needs a right to ask for their own.
    const isOwn = ({ uid }: Context) =>
      uid !== '' && (kind === 'acl' ? list === uid : list === 'members' && entry === uid)
    const read = (context: Context) => isOwn(context) || record.read(context)
    if (kind !== 'links' || entry === undefined || !name.endsWith('-meta'))
      return { place: path, read, write: never }
    // Cuts a deeper path back to the entry: 'users-meta/7/links/files/3/x' is judged at
    // 'users-meta/7/links/files/3'.
    const place = keys.slice(0, 5).join('/')
    const isOpen = owner.openLists?.includes(list as string) ?? false
    return {
      place,
      read,
      // The server keeps the lists; clients that write an entry as well only repeat it.
      write: (context, after, before) =>
        isSame(after, before) || (isOpen && record.mayChange(context)),
    }
  }
}

function nodeRule(node: DatabaseNode, pattern: string[], keys: string[]): Rule | null {
  // Holds the keys that the pattern names, such as `uid` for ':uid', which the node's own rights
  // are asked with.
  const named = matchStart(pattern, keys)
  if (!named) return null
  return {
    place: keys.slice(0, pattern.length).join('/'),
    // A node that leaves out a right refuses it.
    read: (context) => node.read?.(context, named) ?? false,
    write: (context, after, before) => node.write?.(context, named, after, before) ?? false,
  }
}

const CREATED_BY = 'createdBy'

function recordRule({ name, rights, fields }: Collection, id: string) {
  const place = `${name}/${id}`
  // The collection's rights are only asked for someone signed in and for a record that is a
  // branch, so they needn't check either.
  const may = (right: keyof Collection['rights'], context: Context, record: Value | null) =>
    context.uid !== '' && isBranch(record) && rights[right](context, record, id)
  /** What only the server writes starts as the server would start it. */
  const startsWell = ({ uid }: Context, record: Branch) =>
    (linkIn(record, CREATED_BY)?.id ?? uid) === uid &&
    Object.entries(fields).every(
      ([field, { isFixed, start }]) =>
        !isFixed || [undefined, start].includes(record[field] as never),
    )
  const keepsFixed = (after: Branch, before: Branch) =>
    [CREATED_BY, ...Object.keys(fields)].every((field) => {
      // createdBy is checked even where the collection doesn't declare it as a field, and then
      // counts as lasting.
      const { isFixed, isLasting } = fields[field] ?? { isLasting: true }
      // A missing field equals null here, so leaving out an empty field is no change, while
      // removing a filled one is.
      const isKept = isSame(after[field] ?? null, before[field] ?? null)
      return isKept || !(isFixed || isLasting)
    })
  return {
    place,
    /** That there is no such record is no secret. */
    read: (context: Context) => {
      const record = context.store.read(place)
      return record === null ? context.uid !== '' : may('read', context, record)
    },
    // Judged by the stored record, as an entry in an open list leaves the record itself unchanged.
    mayChange: (context: Context) => may('update', context, context.store.read(place)),
    write: (context: Context, after: Value | null, before: Value | null) => {
      if (!isBranch(after)) return before === null || may('delete', context, before)
      if (!isBranch(before)) return startsWell(context, after) && may('create', context, after)
      // The right is asked for the record as it stands, not as it would become; otherwise a change
      // could give its sender the very right it needs.
      return may('update', context, before) && keepsFixed(after, before)
    },
  }
}
