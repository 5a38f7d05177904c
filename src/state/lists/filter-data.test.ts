/*
 * Pins down what the serializers report as changed, the exact query text that
 * `getPageFilterParams` builds from their answers, and which items pass the free-text filter. The
 * cases are mainly table rows of a name, the inputs and the expected result. The query test uses
 * the real serializers, so a change in what they report shows up there as well.
 */
import { describe, expect, it } from 'vitest'
import { applyAutoFilter } from './auto-filter'
import {
  getPageFilterParams,
  isFilterDataDefault,
  serializeFilterOptions,
  serializeSortOptions,
} from './filter-data'
import type { ReduxListSortOptions } from './list-state'

const byName: ReduxListSortOptions = { currentMethod: 'ascending', property: 'name' }

describe('the query of a filtered list', () => {
  const date = new Date(5000)

  // Equal records give nothing even as separate objects, because they are compared field by field.
  // Two dates of the same moment are still two objects, so 5000 is sent. A list is reported by
  // index: only index 1 differs, hence `{ 1: 'z' }`.
  it.each([
    [
      'nothing, when only the record is new',
      { status: { a: true } },
      { status: { a: true } },
      null,
    ],
    [
      'the changed flag',
      { s: { a: true, b: true } },
      { s: { a: true, b: false } },
      { s: { b: false } },
    ],
    [
      'a date as milliseconds, even an equal one',
      { at: new Date(5000) },
      { at: date },
      { at: 5000 },
    ],
    ['the changed entry of a list', { ids: ['x', 'y'] }, { ids: ['x', 'z'] }, { ids: { 1: 'z' } }],
    ['a record that the defaults lack', {}, { near: { km: 5 } }, { near: { km: 5 } }],
    ['nothing of what only the defaults have', { a: 1 }, {}, null],
  ])('holds %s', (_name, defaults, current, difference) => {
    // The serializer returns null when nothing differs; parsing 'null' turns that into the null of
    // the table, so one comparison serves both outcomes.
    expect(JSON.parse(serializeFilterOptions(defaults, current) ?? 'null')).toEqual(difference)
  })

  // In the last row the property differs as well, but it is not told: without an order it has no
  // meaning.
  it.each<[string, ReduxListSortOptions, object | null]>([
    ['the same order', byName, null],
    ['the other direction', { ...byName, currentMethod: 'descending' }, { currentMethod: 'desc' }],
    ['another property', { ...byName, property: 'date' }, { property: 'date' }],
    ['no order at all', { currentMethod: 'none', property: 'date' }, { currentMethod: null }],
  ])('tells %s', (_name, current, difference) => {
    expect(JSON.parse(serializeSortOptions(byName, current) ?? 'null')).toEqual(difference)
  })

  it('encodes the parts that the list uses, in a fixed order', () => {
    const settings = {
      useAutoFilter: true,
      useFilterOptions: true,
      useSortOptions: true,
      defaultFilterOptions: { status: { a: true, b: true } },
      defaultSortOptions: byName,
      serializeFilterOptions,
      serializeSortOptions,
    }
    const filterData = {
      filter: 'a&b',
      filterOptions: { status: { a: true, b: false } },
      sortOptions: { ...byName, currentMethod: 'descending' as const },
    }
    // The "&" inside the filter text must come out as %26, or it would start a new parameter. Of
    // `status` only `b` is sent, since `a` equals its default.
    expect(getPageFilterParams(settings, { filterData })).toBe(
      '&filter=a%26b&filterOptions=%7B%22status%22%3A%7B%22b%22%3Afalse%7D%7D&sortOptions=%7B%22currentMethod%22%3A%22desc%22%7D',
    )
    expect(getPageFilterParams({ ...settings, useAutoFilter: false }, { filterData: {} })).toBe('')
    const isDefault = isFilterDataDefault(settings)
    expect(isDefault(filterData)).toBe(false)
    // These are fresh objects with the default content, so the check has to compare by content and
    // not by identity.
    expect(
      isDefault({
        filter: '',
        filterOptions: { status: { a: true, b: true } },
        sortOptions: { ...byName },
      }),
    ).toBe(true)
  })
})

describe('the free-text filter', () => {
  const item = { name: 'North Roof', count: 5, metadata: { parentName: 'Harbour' } }
  const paths = ['name', 'count', 'metadata.parentName', 'missing.path']

  // At threshold 0.6, two of the three words "roof north south" are found, about 0.67, which is
  // enough. "5" finds nothing although `count` is 5, because that is a number and not a text.
  it.each([
    ['every word, in any order, case and place', 'OOF  harb', 1, false, true],
    ['no word that is missing', 'roof south', 1, false, false],
    ['nothing but texts', '5', 1, false, false],
    ['everything when it is empty', ' ', 1, false, true],
    ['enough of the words below the full threshold', 'roof north south', 0.6, false, true],
    ['nothing when it is empty and words may miss', '', 0.6, false, false],
    ['the case when told to', 'roof', 1, true, false],
  ])('matches %s', (_name, filter, threshold, caseSensitive, matches) => {
    expect(applyAutoFilter(paths, threshold, caseSensitive)(item, filter)).toBe(matches)
  })
})
