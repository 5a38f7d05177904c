/*
 * Checks which kept records the selector list shows under various filter options, by calling its
 * isVisible directly.
 */
import { expect, it } from 'vitest'
import type { PeopleRecord } from '~/personnel/people-record'
import { reduxList } from './people-selector-list'

const user = { id: 'u1', collection: 'personnel' }
/**
 * One of each kind: a user, known by aliasFor, a contact without it, and a team. All the names
 * match 'ann', so the options alone decide.
 */
const KEPT: PeopleRecord[] = [
  { id: 'p1', collection: 'personnel', name: 'Ann Lee', aliasFor: user },
  { id: 'p2', collection: 'personnel', name: 'Ann Moor' },
  { id: 't1', collection: 'teams', name: 'Annex crew' },
]

it.each([
  ['everybody', {}, ['p1', 'p2', 't1']],
  ['people', { includeTeams: false }, ['p1', 'p2']],
  ['users', { includeTeams: false, includeNonUsers: false }, ['p1']],
  ['contacts and teams', { includeUsers: false }, ['p2', 't1']],
])('of those whom the device has kept, %s are offered where it is asked so', (_who, asked, ids) => {
  const { defaultFilterOptions, isVisible } = reduxList.options
  // Each case states just what departs from the defaults.
  const filterOptions = { ...defaultFilterOptions, ...asked } as typeof defaultFilterOptions
  const filterData = { filter: 'ann', filterOptions } as Parameters<typeof isVisible>[1]
  expect(KEPT.filter((record) => isVisible(record, filterData)).map(({ id }) => id)).toEqual(ids)
})
