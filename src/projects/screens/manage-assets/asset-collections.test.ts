import { combineReducers, type Reducer } from 'redux'
import { BehaviorSubject, delay, map, NEVER } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { HttpRequestConfig } from '~/platform/http-client'
import { projectsSlice } from '~/projects/store'
import { memberAssets, organizationAssets } from '~/projects/store/whole-lists'
import type { ReduxAction } from '~/state/action'
import { buildTestStore } from '~/state/epics/test-store'
import { json } from '~/state/lists/test-list'
import type { RootState } from '~/state/root-state'
import { openAssetCollections } from './asset-collections'

const send = vi.hoisted(() => vi.fn())
vi.mock('~/platform/http-client', () => ({ sendHttpRequest: send }))
vi.mock(import('~/domain/sync-notifiers'), async (load) => ({
  ...(await load()),
  buildParentChannelSyncNotifier: () => () => NEVER,
}))

provideApiToken(() => 'token')

const PAGES: Record<string, object[]> = {
  'organizations/o/assets?page=0': [{ id: 'a1' }, { id: 'a2' }],
  'organizations/o/assets?page=1': [{ id: 'a4' }],
  'projects/p/assets?page=0': [{ id: 'a1p', status: 'complete', asset: { id: 'a1' } }],
  'projects/p/assets?page=1': [{ id: 'a3p', asset: { id: 'a3' } }],
}

const answer = ({ url, method }: HttpRequestConfig) => {
  if (method === 'POST') return json({ list: {}, hasMore: false, total: 0 })
  const [, path = '', page] = /api\/(.*page=(\d))/.exec(url) ?? []
  return json({ list: PAGES[path], hasMore: page === '0', total: 3 })
}

const store = buildTestStore(
  combineReducers(projectsSlice.reducers) as unknown as Reducer<RootState, ReduxAction>,
  [organizationAssets, memberAssets].flatMap(({ reduxList }) => reduxList.epics.epics),
)

function open(links: object | null) {
  const links$ = new BehaviorSubject(links)
  const relations = Object.create({
    $size: () => Object.keys(links ?? {}).length,
    $loaded: () => new Promise(() => {}),
    $told: () => new Promise(() => {}),
    $toObservable: () => links$.pipe(map((now) => Object.assign(relations, now))),
  })
  Object.assign(relations, links)
  const project = { $id: 'p', $getAssetProjectsRelations: () => relations }
  const { assets, assetProjects } = openAssetCollections(
    store,
    { $id: 'o' } as never,
    project as never,
  )
  const known = { assets: '', members: {} }
  const subscription = assets.$toObservable().subscribe((all) => {
    known.assets = Object.keys(all).sort().join()
  })
  subscription.add(
    assetProjects.$toObservable().subscribe((all) => {
      known.members = all
    }),
  )
  return { known, close: () => subscription.unsubscribe() }
}

beforeEach(() => {
  send.mockReset().mockImplementation((request) => answer(request).pipe(delay(0)))
})

it('reads all pages, shows them at once at the next visit, and drops what was deleted', async () => {
  const first = open({ a1p: true, a9p: true })
  await vi.waitFor(() => expect(first.known.assets).toBe('a1,a2,a3,a4'))
  // The links say what the project has; what is not read yet has only its id.
  await vi.waitFor(() =>
    expect(first.known.members).toEqual({
      a1p: { id: 'a1p', status: 'complete', asset: { id: 'a1' } },
      a9p: { asset: { id: 'a9' } },
    }),
  )
  first.close()
  await Promise.resolve()

  send.mockImplementation(() => NEVER)
  const second = open(null)
  await vi.waitFor(() => expect(second.known.assets).toBe('a1,a2,a3,a4'))
  expect(Object.keys(second.known.members)).toEqual(['a1p', 'a3p'])

  // Somebody has deleted assets meanwhile.
  const { actions } = organizationAssets.reduxList
  const sync = (list: Record<string, null>, total: number) => {
    const changes = { list, isFiltered: false, hasMore: false, currentPage: 2, total }
    store.dispatch(actions.syncListSuccess(changes, { parentId: 'o' }))
  }
  sync({ a4: null }, 3)
  await vi.waitFor(() => expect(second.known.assets).toBe('a1,a2,a3'))

  // Where only the number tells, it is read anew.
  PAGES['organizations/o/assets?page=0'] = [{ id: 'a1' }]
  PAGES['organizations/o/assets?page=1'] = []
  send.mockImplementation((request) => answer(request).pipe(delay(0)))
  sync({}, 1)
  await vi.waitFor(() => expect(second.known.assets).toBe('a1,a3'))
  second.close()
})
