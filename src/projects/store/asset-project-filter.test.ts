/*
 * Tests the row filter, the sorting, and the array that the asset list hands to the page. The
 * first two parts call the filter functions directly; the last goes through the options and
 * initial state of `reduxList`, as the list itself drops archived rows there.
 */
import { expect, it } from 'vitest'
import type { AssetProjectRecord } from '~/projects/project-record'
import {
  applySortOptions,
  defaultFilterOptions,
  defaultSortOptions,
  isItemVisible,
} from './asset-project-filter'
import { reduxList } from './asset-project-list'

/**
 * "Mast" stands in `name` alone, so a search for it shows that this field is left out. 'north  12
 * ' needs `shortName` for one word and `identifier` for the other.
 */
const yard: AssetProjectRecord = {
  id: 'a1p1',
  name: 'Mast repair | North Yard',
  shortName: 'North Yard',
  identifier: '12-B',
}
const none = { ...defaultFilterOptions, status: {} }
const archived = { ...yard, isArchived: true }

it.each([
  ['each word in any field', true, yard, 'north  12 '],
  ['a word that is in the name of the project only', false, yard, 'mast'],
  ['a word that occurs nowhere', false, { ...yard, identifier: '7' }, 'north 12'],
  ['rejected work, which has no box in the dialog', true, { ...yard, status: 'has_rejections' }],
  [
    'rejected work once all statuses are off',
    false,
    { ...yard, status: 'has_rejections' },
    '',
    none,
  ],
  ['what is being deleted', false, { ...yard, isDeleting: true }],
  ['what was put away', false, archived],
  [
    'what was put away, when asked for',
    true,
    archived,
    '',
    { ...defaultFilterOptions, isArchived: true },
  ],
])('%s: shown %s', (_what, isShown, item, filter = '', filterOptions = defaultFilterOptions) => {
  const filterData = { filter, filterOptions, sortOptions: defaultSortOptions }
  expect(isItemVisible(item, filterData)).toBe(isShown)
})

it('sorts as people count, by id when it is not to sort', () => {
  const rows = [
    { id: 'c', name: 'site 10' },
    { id: 'b', name: 'Zeta' },
    { id: 'a', name: 'Site 2' },
  ]
  // The rows are copied because `applySortOptions` sorts the array it is given.
  const sort = (currentMethod: 'ascending' | 'descending' | 'none') =>
    applySortOptions([...rows], { currentMethod, property: 'name' }).map(({ id }) => id)
  // Case is ignored and digits count as numbers: 'Site 2', 'site 10', 'Zeta'. By character codes
  // 'Zeta' would come before 'site 10'.
  expect(sort('ascending')).toEqual(['a', 'c', 'b'])
  expect(sort('descending')).toEqual(['b', 'c', 'a'])
  expect(sort('none')).toEqual(['a', 'b', 'c'])
})

it('drops what is put away while the list is open and nobody filters it', () => {
  const { options, reducers } = reduxList
  const list = { a1p1: archived, a2p1: { ...yard, id: 'a2p1' } }
  const shown = options.listToArray(options, { ...reducers.initialState, list })
  expect(shown.map(({ id }) => id)).toEqual(['a2p1'])
})
