import type { Store } from '../data/store'
import { type Branch, isBranch } from '../data/value'
import type { Context, Link, List } from './feature'
import type { ListQuery } from './list-query'
import { collectionOf } from './records'

export interface Entry {
  link: Link
  record: Branch
}

interface Selection {
  revision: number
  /** All that the caller may see in the list, whatever the filter says. */
  listed: Map<string, Entry>
  /** What the filter lets through, in order. */
  entries: Entry[]
  places: Map<string, number>
}

const MOST_REMEMBERED = 100

const { compare } = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })

/**
 * Selects and sorts the entries of lists. The last selection is remembered, since its pages and
 * synchronisations come one after another, and since an almost sorted list is quick to sort.
 */
export class ListSelector {
  private readonly selections = new Map<string, Selection>()

  select(context: Context, list: List, parent: string, query: ListQuery): Selection {
    const { filter, filterOptions, sortOptions } = query
    const key = JSON.stringify([context.uid, list.path, parent, filter, filterOptions, sortOptions])
    const last = this.selections.get(key)
    if (last?.revision === context.store.revision) return last

    const listed = readEntries(context, list, parent)
    const passes = filterOf(list, query, context.store)
    const former = (last?.entries ?? []).flatMap(({ link }) => listed.get(link.id) ?? [])
    const entries = [...new Set([...former, ...listed.values()])].filter(passes)
    sort(entries, list, query, context.store)
    const places = new Map(entries.map(({ link }, place) => [link.id, place]))
    const selection = { revision: context.store.revision, listed, entries, places }

    this.selections.delete(key)
    this.selections.set(key, selection)
    if (this.selections.size > MOST_REMEMBERED)
      this.selections.delete(this.selections.keys().next().value as string)
    return selection
  }
}

function readEntries(context: Context, list: List, parent: string) {
  const listed = new Map<string, Entry>()
  const records = new Map<string, Branch>()
  for (const link of list.entries(context, parent)) {
    const { collection, id } = link
    let all = records.get(collection)
    if (!all) {
      all = context.store.read(collection) as Branch
      records.set(collection, all ?? {})
    }
    const record = all?.[id]
    if (isBranch(record) && collectionOf(context, collection).rights.read(context, record, id))
      listed.set(id, { link, record })
  }
  return listed
}

const nameRecord = ({ named }: List, store: Store, record: Branch) =>
  named?.(store, record) ?? record

function filterOf(list: List, { filter, filterOptions }: ListQuery, store: Store) {
  const { searched = ['name'], filters = {} } = list
  const words = filter.toLowerCase().split(' ').filter(Boolean)
  return ({ record }: Entry) => {
    for (const [name, passes] of Object.entries(filters))
      if (!passes(record, filterOptions[name])) return false
    if (words.length === 0) return true
    const named = nameRecord(list, store, record)
    const texts = searched.map((field) => String(named[field] ?? '').toLowerCase())
    return words.every((word) => texts.some((text) => text.includes(word)))
  }
}

function sort(entries: Entry[], list: List, { sortOptions }: ListQuery, store: Store) {
  const { currentMethod = 'asc', property = list.sortedBy ?? 'name' } = sortOptions
  const direction = currentMethod === 'desc' ? -1 : 1
  const textOf = ({ link, record }: Entry) =>
    currentMethod === null ? link.id : String(nameRecord(list, store, record)[property] ?? '')
  const texts = new Map(entries.map((entry) => [entry, textOf(entry)]))
  entries.sort((a, b) => direction * compare(texts.get(a) as string, texts.get(b) as string))
}
