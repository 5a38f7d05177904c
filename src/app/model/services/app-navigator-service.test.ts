/*
 * Runs the navigator against a handful of records in memory and checks what its requests do: what
 * the model is told to hydrate and which route action is dispatched. The store answers with the
 * page held in `page`, so a test moves the member by assigning to it. Tests of overlapping
 * requests hold `hydrate` open, act meanwhile and then let it finish.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { NextModel } from '~/app/model/hydrate-model'
import {
  assetFileRequirementStates,
  personnelStates,
  projectTasksStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { AGREED } from '~/core-utilities/misc'
import { type RouteParams, stateGo } from '~/platform/router-store'
import { AppNavigatorService } from './app-navigator-service'
import { hasPage } from './navigation-targets'

interface Stored {
  id: string
  collection: string
  [field: string]: unknown
}

const link = (collection: string, id: string) => ({ id, collection })
/**
 * Places are written in both forms that the targets read: `t1` names its organization by the id in
 * `org`, `a1` by a link in `organization`.
 */
const RECORDS: Stored[] = [
  { ...link('tasks', 't1'), org: 'o1', project: link('projects', 'p1') },
  { ...link('tasks', 't2'), org: 'o1', project: link('projects', 'p1'), assetSpecific: true },
  { ...link('assets', 'a1'), organization: link('organizations', 'o1') },
  link('teams', 'team1'),
  link('milestones', 'm1'),
  { ...link('file-assets', 'f1'), fulfillment: link('file-fulfillments', 'ff1') },
  { ...link('file-fulfillments', 'ff1'), requirement: link('asset-file-requirements', 'r1') },
  { ...link('asset-file-requirements', 'r1'), org: 'o2', prj: 'p9', ast: 'a9' },
]

let page: string
const dispatch = vi.fn()
const hydrate = vi.fn<(next: NextModel) => Promise<undefined>>(async () => undefined)
const $domain = {
  getDomain: (collection: string) => ({
    $get: async (id: string) =>
      RECORDS.find((record) => record.collection === collection && record.id === id) ?? null,
  }),
}
/**
 * `resolve` hands the promise through as it is, and `getState` reads `page` at each call.
 */
const service = new AppNavigatorService(
  $domain as never,
  { hydrate } as never,
  { resolve: (value: unknown) => value } as never,
  { dispatch, getState: () => ({ router: { currentState: { name: page } } }) } as never,
)

beforeEach(() => {
  vi.clearAllMocks()
  page = 'app.user-home'
})

const goTo = (state: string, params?: RouteParams) =>
  stateGo(state, params, { ...AGREED, reload: state })

// `f1` is the long way round: its link leads to `ff1`, that one's to `r1`, and the page and the
// place `o2`, `p9`, `a9` are those of `r1`.
it.each([
  ['tasks', 't1', ['o1', 'p1', undefined], goTo(projectTasksStates.requirements, { taskId: 't1' })],
  [
    'tasks',
    't2',
    ['o1', 'p1', undefined],
    goTo(templateTasksStates.requirements, { taskId: 't2' }),
  ],
  ['assets', 'a1', ['o1', undefined, 'a1'], goTo('app.assets.home')],
  [
    'file-assets',
    'f1',
    ['o2', 'p9', 'a9'],
    goTo(assetFileRequirementStates.details, { requirementId: 'r1' }),
  ],
])('opens %s/%s where it belongs', async (collection, id, context, way) => {
  expect(await service.goToLink({ collection, id })).toBeNull()
  const [{ organization, project, asset }] = hydrate.mock.calls[0] as [Record<string, Stored>]
  expect([organization?.id, project?.id, asset?.id]).toEqual(context)
  expect(dispatch.mock.calls).toEqual([[way]])
})

it('opens a team without touching the model', async () => {
  await service.goToLink({ collection: 'teams', id: 'team1' })
  expect(hydrate).not.toHaveBeenCalled()
  expect(dispatch).toHaveBeenCalledWith(goTo(personnelStates.teamsDetail, { teamId: 'team1' }))
})

// `m1` is found but its collection has no target, so the error names the collection; the other two
// give no record, and thus `{null}`.
it.each([
  ['milestones', 'm1', 'milestones'],
  ['tasks', 'gone', 'null'],
  ['tasks', 't1/../../users', 'null'],
])('stays where it is for %s/%s', async (collection, id, named) => {
  const failure = `Unsupported link collection: {${named}}`
  await expect(service.goToLink({ collection, id })).rejects.toThrow(failure)
  expect([hydrate, dispatch].flatMap(({ mock }) => mock.calls)).toEqual([])
})

/** The model moves for as long as the test likes. */
const holdModel = () => {
  let finish = () => {}
  hydrate.mockReturnValueOnce(
    new Promise((resolve) => {
      // The promise runs this at once, so `finish` is the real one before `holdModel` returns.
      finish = () => resolve(undefined)
    }),
  )
  return () => finish()
}

it('follows the newest wish only, however long the older one takes', async () => {
  const finish = holdModel()
  const first = service.goToLink({ collection: 'tasks', id: 't1' })
  // The first request must have reached `hydrate` before the second starts. Otherwise the second
  // would take the held promise, and awaiting it here would never end.
  await vi.waitFor(() => expect(hydrate).toHaveBeenCalled())
  await service.goToLink({ collection: 'assets', id: 'a1' })
  finish()
  expect(await first).toBeNull()
  expect(dispatch.mock.calls).toEqual([[goTo('app.assets.home')]])
})

// Both members end up on `app.settings`. For the one from `app.user-home` that counts as leaving;
// `login` lies outside the frame, so the request still leads on.
it.each([
  ['leaves a member who has gone elsewhere meanwhile', 'app.user-home', 0],
  ['leads on from where the app starts', 'login', 1],
])('%s', async (_what, start, ways) => {
  page = start
  const finish = holdModel()
  const opening = service.goToLink({ collection: 'tasks', id: 't1' })
  await vi.waitFor(() => expect(hydrate).toHaveBeenCalled())
  page = 'app.settings'
  finish()
  expect(await opening).toBeNull()
  expect(dispatch).toHaveBeenCalledTimes(ways)
})

it('tells what leads somewhere: an organization that one was invited to has no page', () => {
  const links = [
    link('projects', 'p1'),
    link('file-assets', 'f1'),
    link('organizations', 'o1'),
    null,
  ]
  expect(links.map(hasPage)).toEqual([true, true, false, false])
})
