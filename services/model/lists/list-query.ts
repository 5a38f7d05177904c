/*
 * Turns the raw input of a request into a checked query. Unusable page numbers fall back to
 * defaults, whereas a filter, a sort property or options of the wrong kind throw. Whatever has no
 * place of its own here is handed on in own, for the list to interpret.
 */
import type { Input } from '../feature'
import { parseRecord } from '../input'
import { isLine } from '../ranges'
import { invalid } from '../service-error'

export interface ListQuery {
  page: number
  pageSize: number
  filter: string
  /** Only what differs from the list's defaults, as the client sends it. */
  filterOptions: Record<string, unknown>
  sortOptions: { currentMethod?: unknown; property?: string }
  /** What else is asked of this list alone. */
  own: Input
}

const USUAL_PAGE = 20
const LARGEST_PAGE = 1000

export function readListQuery(input: Input): ListQuery {
  // The tags that a synchronisation sends as list are taken out here. Left in own, they would
  // enter the keys made from the query, and a device's pages would no longer find their common
  // HeldList.
  const { page, pageSize, filter, filterOptions, sortOptions, list: _held, ...own } = input
  return {
    page: count(page) ?? 0,
    pageSize: Math.min(count(pageSize) || USUAL_PAGE, LARGEST_PAGE),
    filter: readFilter(filter),
    filterOptions: options(filterOptions),
    sortOptions: readSorting(sortOptions),
    own,
  }
}

/**
 * Missing values, fractions, negative numbers and what is no number give undefined. A 0 passes,
 * but as a page size it still becomes 20 above, and 5000 is cut down to 1000.
 */
function count(text: unknown) {
  const number = Number(text ?? Number.NaN)
  return Number.isSafeInteger(number) && number >= 0 ? number : undefined
}

function readFilter(filter: unknown) {
  const text = filter ?? ''
  if (!isLine(text)) throw invalid('A filter is a short text.')
  return text
}

function readSorting(text: unknown): ListQuery['sortOptions'] {
  const { currentMethod, property } = options(text)
  if (property !== undefined && typeof property !== 'string')
    throw invalid('A list is sorted by the name of a property.')
  // A currentMethod of null is kept apart from a missing one: null sorts by id, undefined leaves
  // the direction to the list.
  return { currentMethod, property }
}

function options(text: unknown) {
  const record = text === undefined ? {} : parseRecord(text)
  if (!record) throw invalid('Filter and sort options must be JSON records.')
  return record
}
