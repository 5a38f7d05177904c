/*
 * Works out which entries of a list a caller sees, and in what order. A call to select first looks
 * for a remembered selection of the same store revision; failing that, it reads the permitted
 * entries, runs them through the filter in their previous order, sorts them and remembers the
 * result. Entries are built anew each time, as isPlaced is changed along the way.
 */
import type { Store } from '../data/store'
import { type Branch, isBranch } from '../data/value'
import type { Context, Link, List } from './feature'
import type { ListQuery } from './list-query'
import { collectionOf } from './records'

export interface Entry {
  link: Link
  record: Branch
  /** What it is sorted by. */
  text: string
  /**
   * Set at an entry's first turn, whether or not it passes the filter, so that the second loop in
   * select skips it.
   */
  isPlaced: boolean
}

export interface Selection {
  revision: number
  /** All that the caller may see in the list, whatever the filter says. */
  listed: Map<string, Entry>
  /** What the filter lets through, in order. */
  entries: Entry[]
}

const MOST_REMEMBERED = 100

/**
 * Numbers inside texts count by value, so "file 2" comes before "file 10"; case and accents make
 * no difference.
 */
const { compare } = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })

/**
 * Selects and sorts the entries of lists. The last selection is remembered: its pages are asked for
 * one after another, and after a change an almost sorted list is sorted at once.
 */
export class ListSelector {
  private readonly selections = new Map<string, Selection>()

  select(context: Context, list: List, parent: string, query: ListQuery): Selection {
    const { filter, filterOptions, sortOptions } = query
    const { store, uid } = context
    // The user is part of the key because rights decide what is listed.
    const key = JSON.stringify([uid, list.path, parent, filter, filterOptions, sortOptions])
    const last = this.selections.get(key)
    if (last?.revision === store.revision) return last

    const textOf = sortTextOf(list, query, store)
    const listed = readEntries(context, list, parent, textOf)
    const passes = filterOf(list, query, store)
    const entries: Entry[] = []
    const place = (entry: Entry | undefined) => {
      if (!entry || entry.isPlaced) return
      entry.isPlaced = true
      if (passes(entry)) entries.push(entry)
    }
    // With a last order of b, a and the ids a, b, c listed now, sorting starts from b, a, c. An id
    // that is no longer listed gives undefined and is passed over.
    for (const { link } of last?.entries ?? []) place(listed.get(link.id))
    for (const entry of listed.values()) place(entry)
    const direction = sortOptions.currentMethod === 'desc' ? -1 : 1
    const selection = {
      revision: store.revision,
      listed,
      entries: entries.sort((a, b) => direction * compare(a.text, b.text)),
    }
    this.remember(key, selection)
    return selection
  }

  private remember(key: string, selection: Selection) {
    // A Map keeps a key's first position when it is set again; deleting it first moves it to the
    // end, so the front holds the selection computed longest ago.
    this.selections.delete(key)
    this.selections.set(key, selection)
    if (this.selections.size <= MOST_REMEMBERED) return
    for (const oldest of this.selections.keys()) return void this.selections.delete(oldest)
  }
}

type TextOf = (link: Link, record: Branch) => string

function readEntries(context: Context, list: List, parent: string, textOf: TextOf) {
  const listed = new Map<string, Entry>()
  let name = ''
  let records: unknown
  let mayRead = (_record: Branch, _id: string) => false
  for (const link of list.entries(context, parent)) {
    // Records and read right are fetched again only when the collection differs from the previous
    // link's.
    if (link.collection !== name) {
      name = link.collection
      records = context.store.read(name)
      const { read } = collectionOf(context, name).rights
      mayRead = (record, id) => read(context, record, id)
    }
    const record = isBranch(records) ? records[link.id] : null
    if (isBranch(record) && mayRead(record, link.id))
      listed.set(link.id, { link, record, text: textOf(link, record), isPlaced: false })
  }
  return listed
}

const nameRecord = ({ named }: List, store: Store, record: Branch) =>
  named ? named(store, record) : record

function sortTextOf(list: List, { sortOptions }: ListQuery, store: Store): TextOf {
  const { currentMethod, property = list.sortedBy ?? 'name' } = sortOptions
  // Without a sort method the ids are compared, in ascending order.
  return currentMethod === null
    ? ({ id }) => id
    : (_link, record) => String(nameRecord(list, store, record)[property] ?? '')
}

function filterOf(list: List, { filter, filterOptions }: ListQuery, store: Store) {
  const { searched = ['name'], filters = {} } = list
  const options = Object.entries(filters)
  const words = filter.toLowerCase().split(' ').filter(Boolean)
  // Each declared filter must pass, even if its option is undefined. Each word may match in a
  // different searched field: "red 12" finds a record with "Red" in one and "112" in another.
  return ({ record }: Entry) => {
    for (const [name, passes] of options) if (!passes(record, filterOptions[name])) return false
    if (words.length === 0) return true
    const named = nameRecord(list, store, record)
    const texts = searched.map((field) => String(named[field] ?? '').toLowerCase())
    return words.every((word) => texts.some((text) => text.includes(word)))
  }
}
