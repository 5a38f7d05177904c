/*
 * Answers two requests of a device about one list: a page of it, or the difference between what
 * the device holds and the present state. Both read the query and let the selector pick and order
 * the entries. They share one HeldList for each device and query: a page records there which ids
 * it gave, and a synchronisation learns from it which records are still unnamed.
 */
import { isBranch } from '../../data/value'
import type { Context, Input, List } from '../feature'
import { showRecord } from '../records/show-record'
import { invalid } from '../service-error'
import { endOf, HeldList, WHOLE_PAGE } from './held-list'
import { type ListQuery, readListQuery } from './list-query'
import type { Entry, ListSelector } from './list-selector'
import { Recent } from './recent'

const show = (context: Context, { link, record }: Entry) => showRecord(context, link, record)

export interface ListCall {
  context: Context
  selector: ListSelector
  /** The sign-in of the device that asks, and what each one holds. */
  device: string
  devices: Recent<HeldList>
  list: List
  parent: string
  input: Input
}

/**
 * The page and its size stay out of the key, so that all pages of one query meet in the same
 * HeldList. Setting it again, even when it was found, moves it to the end of the Recent, away from
 * the next removal.
 */
function heldListOf({ device, devices, list, parent }: ListCall, query: ListQuery) {
  const { page, pageSize, ...asked } = query
  const key = Recent.keyOf(device, list.path, parent, asked)
  const held = devices.get(key) ?? new HeldList()
  devices.set(key, held)
  return held
}

export function readPage(call: ListCall) {
  const { context, selector, list, parent, input } = call
  const query = readListQuery(input)
  const { entries } = selector.select(context, list, parent, query)
  // Page 2 with a size of 20 runs from 40 to 60: of 45 entries it gives the last 5, and hasMore is
  // false.
  const start = query.page * query.pageSize
  const end = start + query.pageSize
  const given = entries.slice(start, end)
  heldListOf(call, query).give(given.map(({ link }) => link.id))
  return {
    list: given.map((entry) => show(context, entry)),
    hasMore: end < entries.length,
    total: entries.length,
  }
}

/**
 * What a client must change to hold the present state: changed records, null for those that are
 * gone, and those that came into the part of the list that it shows.
 */
export function synchronise(call: ListCall) {
  const { context, selector, list, parent, input } = call
  if (!isBranch(input.list)) throw invalid('A synchronisation sends the tags of its records.')
  const tags = Object.entries(input.list)
  if (tags.length > WHOLE_PAGE) throw invalid(`A page has ${WHOLE_PAGE} records at most.`)
  const query = readListQuery(input)
  const { listed, entries } = selector.select(context, list, parent, query)
  const { unnamed, isLast } = heldListOf(call, query).name(
    query.page,
    tags.map(([id]) => id),
    entries.map(({ link }) => link.id),
  )

  const isUnnamed = ({ link }: Entry) => unnamed.has(link.id)
  // New records go out with the last page alone, as a later page may still name what is unnamed
  // now. They reach as far as the device shows: page 1 with a size of 20 ends at 520.
  const end = isLast ? endOf(query) : 0
  const answer: Record<string, unknown> = {}
  for (const entry of entries.slice(0, end).filter(isUnnamed))
    answer[entry.link.id] = show(context, entry)
  for (const [id, tag] of tags) {
    // Looked up in listed rather than in entries, so a record that the filter now hides still
    // counts as present. Null is left for what the caller can no longer see in the list at all.
    const entry = listed.get(id)
    const shown = entry ? show(context, entry) : null
    if (shown?.ETag !== tag) answer[id] = shown
  }
  return { list: answer, hasMore: entries.slice(end).some(isUnnamed), total: entries.length }
}
