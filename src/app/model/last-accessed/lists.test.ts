/*
 * Checks the list reducers and the cache validation, with lists written as strings to keep the
 * cases short.
 */
import { expect, it } from 'vitest'
import type { LastAccessedList } from '~/app/model/model-state'
import type { ReduxAction } from '~/state/action'
import {
  addToLastAccessedOrganizations,
  addToLastAccessedProjects,
  initLastAccessedOrganizations,
  removeFromLastAccessedOrganizations,
} from './actions'
import { getValidCache, getValidOrgCache, userPrefs } from './lists'

const item = (id: string) => ({ id, label: id.toUpperCase() })
/**
 * A letter is an item with that id and a dash is null: '-ab' is [null, a, b].
 */
const toList = (ids: string) => [...ids].map((id) => (id === '-' ? null : item(id)))
const toIds = (list: LastAccessedList) => list.map((entry) => entry?.id ?? '-').join('')

/**
 * Fills the organizations through the init action, applies one more action and writes the result
 * as a string again.
 */
const change = (ids: string, action: ReduxAction) => {
  const state = userPrefs(undefined, initLastAccessedOrganizations(toList(ids)))
  return toIds(userPrefs(state, action).lastAccessedOrganizations)
}

// Null goes in front without being doubled, a known id moves to the front, and a sixth entry
// pushes out the last.
it.each([
  ['ab', null, '-ab'],
  ['-ab', null, '-ab'],
  ['-ab', 'c', 'cab'],
  ['abc', 'c', 'cab'],
  ['abcde', 'f', 'fabcd'],
])('%s with %s is %s', (before, id, after) => {
  expect(change(before, addToLastAccessedOrganizations(id === null ? null : item(id)))).toBe(after)
})

it.each([
  ['-ab', 'a', '-b'],
  ['ab', 'x', 'ab'],
])('%s without %s is %s', (before, id, after) => {
  expect(change(before, removeFromLastAccessedOrganizations(id))).toBe(after)
})

it('keeps a list for each organization', () => {
  const state = userPrefs(undefined, addToLastAccessedProjects('o1', item('a')))
  const next = userPrefs(state, addToLastAccessedProjects('o2', item('b')))
  expect(next.lastAccessedProjects).toEqual({ o1: [item('a')], o2: [item('b')] })
  // The list of o1 must stay the same object when o2 changes.
  expect(next.lastAccessedProjects.o1).toBe(state.lastAccessedProjects.o1)
})

it('takes from the device only lists that hold something', () => {
  // One complete item is enough: the entry without a label stays, and toBe shows that the list is
  // passed on as it is.
  const good = [null, item('a'), { id: 'b' }]
  expect(getValidOrgCache(good)).toBe(good)
  expect(getValidOrgCache([null, { id: 'b' }])).toEqual([])
  expect(getValidOrgCache('damaged')).toEqual([])
  expect(getValidCache({ o1: good, o2: [null], o3: 'damaged' })).toEqual({ o1: good })
  expect(getValidCache(null)).toEqual({})
})
