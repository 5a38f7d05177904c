/*
 * Works out which entries of a list a user may see, which of them pass the filter, and in what
 * order. A selection is kept by user, list, parent and query, and serves again until the store's
 * revision changes. Otherwise the entries are read anew, checked for the right to read, given
 * their sort text, filtered and sorted. Paging is left to the callers, who receive the remembered
 * object itself and so must not alter its map or array.
 */
import { toSearchText } from '../../../src/core-utilities/lists/search-text'
import type { Store } from '../../data/store'
import { type Branch, isBranch, type Value } from '../../data/value'
import type { Collection, Context, Link, List, ListEntry } from '../feature'
import { linksIn, linkTo } from '../links'
import { collectionOf } from '../records/find-record'
import { isAllowed } from '../rights/permissions'
import type { ListQuery } from './list-query'
import { Recent } from './recent'

export interface Entry {
  link: Link
  record: Branch
  /** What it is sorted by. */
  text: string
  /**
   * Set once the entry was considered for the selection, whether or not the filter let it through.
   */
  isPlaced: boolean
}

interface Selection {
  revision: number
  /** All that the caller may see in the list, whatever the filter says. */
  listed: Map<string, Entry>
  /** What the filter lets through, in order. */
  entries: Entry[]
}

/**
 * Numbers inside a text count by value, so "Item 2" comes before "Item 10"; case and accents make
 * no difference.
 */
const { compare } = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })

/**
 * Selects and sorts the entries of lists. The last selection is remembered: its pages are asked for
 * one after another, and after a change an almost sorted list is sorted at once.
 */
export class ListSelector {
  /**
   * Reading a selection does not renew it, only setting it does: the 101st key pushes out the one
   * that was set longest ago.
   */
  private readonly selections = new Recent<Selection>(100)

  select(context: Context, list: List, parent: string, query: ListQuery): Selection {
    // Page and size are left out of the key, so that one selection serves every page of a query.
    const { page, pageSize, ...asked } = query
    const { store, uid } = context
    const key = Recent.keyOf(uid, list.path, parent, asked)
    const last = this.selections.get(key)
    if (last?.revision === store.revision) return last

    const listed = readEntries(context, list, parent, query)
    const passes = filterOf(context, list, query)
    const entries: Entry[] = []
    const place = (entry: Entry | undefined) => {
      if (!entry || entry.isPlaced) return
      entry.isPlaced = true
      if (passes(entry)) entries.push(entry)
    }
    // The former order comes first, then whatever is new, and isPlaced keeps an entry from being
    // added twice. Only the ids are taken from the last selection: the entries come from the fresh
    // map, and ids that are missing there are skipped.
    for (const { link } of last?.entries ?? []) place(listed.get(link.id))
    for (const entry of listed.values()) place(entry)
    // Turning the comparison round, instead of reversing the array, leaves entries with equal
    // texts in the order they were placed in.
    const direction = isLastFirst(list, query) ? -1 : 1
    const selection = {
      revision: store.revision,
      listed,
      entries: entries.sort((a, b) => direction * compare(a.text, b.text)),
    }
    this.selections.set(key, selection)
    return selection
  }
}

/** What stands in the parent's own list of the name that the path ends with. */
function ownEntries({ store }: Context, path: string, parent: string) {
  // A path such as "organizations/:parent/projects" gives "organizations" and "projects"; the
  // middle part is only a placeholder for the parent's id.
  const [collection = '', , list = ''] = path.split('/')
  return linksIn(store, linkTo(collection, parent), list)
}

function readEntries(context: Context, list: List, parent: string, query: ListQuery) {
  const { store } = context
  const textOf = sortTextOf(list, query, store)
  const listed = new Map<string, Entry>()
  const entries: ListEntry[] =
    list.entries?.(context, parent, query.own) ?? ownEntries(context, list.path, parent)
  let type: Collection | undefined
  let stored: Value | null = null
  for (const { id, collection, record: own } of entries) {
    // The collection is looked up and read again only when it differs from that of the entry
    // before, so entries that stand together by collection cost one read.
    if (collection !== type?.name) {
      type = collectionOf(context, collection)
      stored = store.read(collection)
    }
    // A record that the list brings along goes before the stored one. An entry without a record,
    // or one the user may not read, is dropped here and so appears in no total either.
    const record = own ?? (isBranch(stored) ? stored[id] : null)
    if (!isBranch(record) || !isAllowed(context, type, 'read', record, id)) continue
    const link = linkTo(collection, id)
    listed.set(id, { link, record, text: textOf(link, record), isPlaced: false })
  }
  return listed
}

const nameRecord = ({ named }: List, store: Store, record: Branch) =>
  named ? named(store, record) : record

function isLastFirst(list: List, { sortOptions: { currentMethod } }: ListQuery) {
  return currentMethod === undefined ? list.isLastFirst === true : currentMethod === 'desc'
}

function sortTextOf(list: List, { sortOptions }: ListQuery, store: Store) {
  const { currentMethod, property = list.sortedBy ?? 'name' } = sortOptions
  return ({ id }: Link, record: Branch) => {
    // Null asks for the order of ids; isLastFirst then gives false, so they ascend.
    if (currentMethod === null) return id
    const named = nameRecord(list, store, record)
    // The property is a name, from the query or the list, or a function of the list that works out
    // the value. A branch has no useful text and sorts like an empty value.
    const value = typeof property === 'string' ? named[property] : property(named, store)
    return isBranch(value) ? '' : String(value ?? '')
  }
}

function filterOf(context: Context, list: List, { filter, filterOptions, own }: ListQuery) {
  const { searched = ['name'], filters = {}, isAlwaysShown } = list
  const options = Object.entries(filters)
  // Each word must occur in at least one searched field, but not all in the same one: of two
  // words, one may match the name and the other a second field.
  const words = toSearchText(filter).split(' ').filter(Boolean)
  return ({ record }: Entry) => {
    if (isAlwaysShown?.(record)) return true
    for (const [name, passes] of options)
      if (!passes(record, filterOptions[name], context, own)) return false
    if (words.length === 0) return true
    const named = nameRecord(list, context.store, record)
    const texts = searched.map((field) => toSearchText(String(named[field] ?? '')))
    return words.every((word) => texts.some((text) => text.includes(word)))
  }
}
