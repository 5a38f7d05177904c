/*
 * Loads five forms through the real reducer, then filters and sorts them with the options of the
 * list, as a search by title would.
 */
import { expect, it } from 'vitest'
import { reduxList } from './forms-list'

const { actions, options, reducers } = reduxList
const meta = { parentId: 'o1' }

/**
 * The form without a title gets an empty one, which stands first when nothing is filtered.
 */
const titles = ['Form 2', 'form 10', 'Form 1', 'Check of the site', undefined]
const list = Object.fromEntries(
  titles.map((title, at) => [`f${at}`, { id: `f${at}`, collection: 'forms', title: title ?? '' }]),
)
/**
 * The list of this parent is set up first, then filled; both actions carry the same meta.
 */
const loaded = [actions.initList(meta), actions.loadSuccess({ list }, meta)].reduce(
  reducers.reducer,
  reducers.initialState,
)

it.each([
  ['', ['', 'Check of the site', 'Form 1', 'Form 2', 'form 10']],
  ['SITE check', ['Check of the site']],
  ['form 1', ['Form 1', 'form 10']],
  ['site uncheck', []],
])('the forms found for "%s" stand by title, numbers by value', (filter, found) => {
  const state = reducers.reducer(loaded, actions.applyFilter({ filter }, meta))
  const shown = options.listToArray(options, state).map(({ title }) => title)
  expect(shown).toEqual(found)
})
