import { isBranch } from '../../data/value'
import type { Context, Input, List } from '../feature'
import { showRecord } from '../records/show-record'
import { invalid } from '../service-error'
import { readListQuery } from './list-query'
import type { Entry, ListSelector } from './list-selector'

/** Where two pages of one synchronisation meet, a few records may have come in between. */
const OVERLAP = 20

const show = (context: Context, { link, record }: Entry) => showRecord(context, link, record)

export interface ListCall {
  context: Context
  selector: ListSelector
  list: List
  parent: string
  input: Input
}

export function readPage({ context, selector, list, parent, input }: ListCall) {
  const query = readListQuery(input)
  const { entries } = selector.select(context, list, parent, query)
  const start = query.page * query.pageSize
  const end = start + query.pageSize
  return {
    list: entries.slice(start, end).map((entry) => show(context, entry)),
    hasMore: end < entries.length,
    total: entries.length,
  }
}

/**
 * What a client must change to hold the present state: changed records, null for those that are
 * gone, and those that came into the part of the list that it shows.
 */
export function synchronise({ context, selector, list, parent, input }: ListCall) {
  if (!isBranch(input.list)) throw invalid('A synchronisation sends the tags of its records.')
  const held = new Map<string, unknown>(Object.entries(input.list))
  const query = readListQuery(input)
  const { listed, entries } = selector.select(context, list, parent, query)

  const start = query.page === 0 ? 0 : startOfHeld(held, entries)
  const end = start + query.pageSize
  const answer: Record<string, unknown> = {}
  for (const entry of entries.slice(Math.max(0, start - OVERLAP), end))
    if (!held.has(entry.link.id)) answer[entry.link.id] = show(context, entry)
  for (const [id, tag] of held) {
    const entry = listed.get(id)
    const shown = entry ? show(context, entry) : null
    if (shown?.ETag !== tag) answer[id] = shown
  }
  return {
    list: answer,
    hasMore: entries.slice(end).some(({ link }) => !held.has(link.id)),
    total: entries.length,
  }
}

/**
 * Later pages have no fixed offset: they start where most of their records stand, so that one
 * that moved far away doesn't draw the page with it.
 */
function startOfHeld(held: Map<string, unknown>, entries: Entry[]) {
  const places: number[] = []
  for (const [place, { link }] of entries.entries()) if (held.has(link.id)) places.push(place)
  const middle = places.length >> 1
  return Math.max(0, (places[middle] ?? 0) - middle)
}
