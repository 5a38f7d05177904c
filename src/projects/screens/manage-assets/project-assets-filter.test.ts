/*
 * Checks the filter service on small literal data: how members are gathered, which assets are
 * shown, and in which order. Results are joined into a string of ids, so one comparison covers
 * both content and order.
 */
import { expect, it } from 'vitest'
import { type FilteredAsset, ProjectAssetsFilterService as filters } from './project-assets-filter'

const asset = (id: string, name = id): FilteredAsset => ({ $id: id, name })
const ids = (assets: readonly FilteredAsset[]) => assets.map(({ $id }) => $id).join()
const all = {
  cancelled: true,
  has_rejections: true,
  pending: true,
  in_progress: true,
  complete: true,
}
const options = { status: all, showInProject: true, inProject: { yes: true, no: true } }
const members = { a: 'pending', b: 'complete' }
/**
 * Here c belongs to no project, and d is being deleted, so it is missing from each expected
 * result.
 */
const assets = [asset('a'), asset('b'), asset('c'), { ...asset('d'), isDeleting: true }]

it('knows the assets of a project by their work, which begins as pending', () => {
  const link = (id: string) => ({ id, collection: 'assets' })
  const projects = {
    ap: { asset: link('a') },
    bp: { asset: link('b'), status: 'complete' },
    cp: {},
  }
  // The record without a status counts as pending, and the one without an asset is skipped.
  expect(filters.createAssetProjectsFilter(projects)).toEqual(members)
})

it.each([
  ['all that stay', options, 'a,b,c'],
  ['by status', { ...options, status: { ...all, pending: false } }, 'b,c'],
  ['those outside', { ...options, inProject: { yes: false, no: true } }, 'c'],
  ['none', { ...options, inProject: { yes: false, no: false } }, ''],
])('shows %s', (_what, chosen, shown) => {
  // Switching pending off hides a but not c, as a status is only asked of members.
  expect(ids(filters.filterAssetsOptions(assets, chosen, members))).toBe(shown)
})

it('sorts as people count, and by id when it is not to sort', () => {
  const list = [asset('1', 'site 10'), asset('3', 'Site 2'), asset('2', 'Zeta')]
  const sort = (currentMethod: 'ascending' | 'descending' | 'none') =>
    ids(filters.sortAssetsOptions([...list], { currentMethod, property: 'name' }))
  // Site 2 comes before site 10 because digits compare as numbers and case does not matter.
  expect([sort('ascending'), sort('descending'), sort('none')]).toEqual(['3,1,2', '2,1,3', '1,2,3'])
  // Only 2 is a member and moves to the front; 1 and 3 keep their order.
  expect(ids(filters.sortByAssetProjects(list, { 2: 'pending' }))).toBe('2,1,3')
})
