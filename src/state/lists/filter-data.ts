/*
 * Works out how far the filter data of a list are from its defaults, and writes the differences as
 * query parameters. `getPageFilterParams` hands each part in use to the serializer in the
 * settings; the serializers here answer with JSON, or with null when nothing differs, and null
 * leaves the parameter out. The `use…` flags decide throughout which parts count, so a part that
 * is switched off affects neither the query nor the check for defaults.
 */
import { dequal } from 'dequal'
import { isRecord } from '~/core-utilities/is-record'
import { SortMethod } from '~/state/enums'
import type { FilterData, ReduxListSortOptions } from './list-state'

/** Which parts of the filter data a list uses, and what they are in an unfiltered list. */
export interface FilterSettings<FilterOptions = object> {
  /** The list has a free-text filter. */
  useAutoFilter?: boolean
  useFilterOptions?: boolean
  /**
   * Has to be given along with `useFilterOptions`. The type does not enforce it:
   * `getPageFilterParams` casts it, and `difference` reads its fields.
   */
  defaultFilterOptions?: FilterOptions
  useSortOptions?: boolean
  defaultSortOptions?: ReduxListSortOptions
}

interface Serializers<FilterOptions> {
  serializeFilterOptions: (defaults: FilterOptions, current: FilterOptions) => string | null
  serializeSortOptions: (
    defaults: ReduxListSortOptions,
    current: ReduxListSortOptions,
  ) => string | null
}

type Fields = Record<string, unknown>

/**
 * Counts keys, not values, so a change to null is still a change. An empty object becomes null,
 * which keeps "{}" out of the query.
 */
const toText = (changes: object) =>
  Object.keys(changes).length > 0 ? JSON.stringify(changes) : null

/** Fields are compared by identity; a date counts as a value and goes as milliseconds. */
function difference(defaults: Fields, current: Fields) {
  const changes: Fields = {}
  // Goes through the current fields only: one that just the defaults have is not reported, so `{
  // a: 1 }` against `{}` gives no change.
  for (const [name, value] of Object.entries(current)) {
    const initial = defaults[name]
    if (value === initial) continue
    // Comes before the record case because a Date has no enumerable fields: compared field by
    // field, two different dates would look the same.
    if (value instanceof Date) changes[name] = value.getTime()
    else if (isRecord<Fields>(value) && isRecord<Fields>(initial)) {
      // A record made anew with the same content fails the identity check above but has no inner
      // changes, so it is left out. With `{ a: true, b: true }` as default and `b` now false, only
      // `{ b: false }` remains.
      const inner = difference(initial, value)
      if (Object.keys(inner).length > 0) changes[name] = inner
    } else changes[name] = value
  }
  return changes
}

export const serializeFilterOptions = (defaults: unknown, current: unknown) =>
  toText(difference(defaults as Fields, current as Fields))

export function serializeSortOptions(
  defaults: ReduxListSortOptions,
  { currentMethod, property }: ReduxListSortOptions,
) {
  const method = SortMethod.valueOf(currentMethod)
  const changes: Fields = {}
  if (method !== SortMethod.valueOf(defaults.currentMethod))
    changes.currentMethod = SortMethod.serverVal(method)
  // Without an order the property makes no difference, so it is not sent even when it has changed.
  if (method !== SortMethod.NONE && property !== defaults.property) changes.property = property
  return toText(changes)
}

/**
 * Spreading a flag that is off adds no key at all, so a part that the list does not use is absent
 * from the result and cannot overwrite anything when that is spread into a slice.
 */
export const getFilterDataFromListState = <FilterOptions>(
  { useAutoFilter, useFilterOptions, useSortOptions }: FilterSettings<FilterOptions>,
  { filter, filterOptions, sortOptions }: FilterData<FilterOptions>,
): FilterData<FilterOptions> => ({
  ...(useAutoFilter && { filter }),
  ...(useFilterOptions && { filterOptions }),
  ...(useSortOptions && { sortOptions }),
})

/** Whether two sets of filter data are the same, part by part. */
export const compareFilterData = (a: FilterData<unknown>, b: FilterData<unknown>) =>
  a.filter === b.filter && a.filterOptions === b.filterOptions && a.sortOptions === b.sortOptions

/** Tells whether filter data are those of an unfiltered list. */
export const isFilterDataDefault =
  <FilterOptions>(settings: FilterSettings<FilterOptions>) =>
  ({ filter, filterOptions, sortOptions }: FilterData<FilterOptions>) =>
    !(settings.useAutoFilter && filter) &&
    (!settings.useSortOptions || dequal(sortOptions, settings.defaultSortOptions)) &&
    (!settings.useFilterOptions || dequal(filterOptions, settings.defaultFilterOptions))

/** The part of a query that filters and sorts; it begins with "&" unless it is empty. */
export function getPageFilterParams<FilterOptions>(
  settings: FilterSettings<FilterOptions> & Serializers<FilterOptions>,
  { filterData }: { filterData: FilterData<FilterOptions> },
) {
  const { filter, filterOptions, sortOptions } = filterData
  // The order of these keys is the order in the query, so the same filter data give the same text.
  // An empty filter text becomes null and is dropped like an unused one.
  const params = {
    filter: (settings.useAutoFilter && filter) || null,
    filterOptions:
      settings.useFilterOptions && filterOptions
        ? settings.serializeFilterOptions(
            settings.defaultFilterOptions as FilterOptions,
            filterOptions,
          )
        : null,
    sortOptions:
      settings.useSortOptions && sortOptions
        ? settings.serializeSortOptions(
            settings.defaultSortOptions as ReduxListSortOptions,
            sortOptions,
          )
        : null,
  }
  return Object.entries(params)
    .filter(([, value]) => value !== null)
    .map(([name, value]) => `&${name}=${encodeURIComponent(value as string)}`)
    .join('')
}
