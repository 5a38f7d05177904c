/*
 * Checks how AppModel moves the current records and how older code reads and writes them through
 * it. Each test gets a fresh test store and model; hydrate is called first, and the test then
 * decides when each record arrives, is missing or fails. That control over order lets the tests
 * look at the store between the steps and let a late answer come after a newer choice.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  assignAssetToModel,
  assignOrganizationToModel,
  assignUserToModel,
  selectedProject,
} from './actions'
import { AppModel, translate } from './app-model'
import { at, startTestModel } from './test-model'

let app: ReturnType<typeof startTestModel>
let $model: AppModel

/**
 * Stands in for angular's defer with a native promise. The executor runs during construction, so
 * resolve and reject are on the handle before it is returned.
 */
const deferred = () => {
  const handle = {} as { promise: unknown; resolve: unknown; reject: unknown }
  handle.promise = new Promise((resolve, reject) => Object.assign(handle, { resolve, reject }))
  return handle
}

// The timers are faked before the model starts, so that those it sets obey the test. Expected
// failures would otherwise fill the console.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  app = startTestModel()
  $model = new AppModel(app as never, { defer: deferred } as never)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const link = (id: string) => ({ id, collection: 'any' })

describe('moving the model to other records', () => {
  it('assigns the whole context before the caller goes on', async () => {
    app.dispatch(assignUserToModel(at('u1')))
    // The ids are read inside the then callback, to record the store at the moment the caller goes
    // on. Read after the await, they could hide an assignment that came too late.
    const moved = $model
      .hydrate({ organization: link('o1'), project: link('p1'), asset: link('a1') })
      .then((records) => [records, app.ids()])
    await app.arrive('a1', 'a1p1', 'p1', 'o1', 'me@o1')
    const expected = {
      organization: at('o1'),
      orgProfile: at('me@o1'),
      project: at('p1'),
      asset: at('a1'),
      assetProject: at('a1p1'),
    }
    expect(await moved).toEqual([
      expected,
      {
        user: 'u1',
        organization: 'o1',
        orgProfile: 'me@o1',
        project: 'p1',
        asset: 'a1',
        assetProject: 'a1p1',
      },
    ])
    const assigned = app.names().filter((name) => name.startsWith('ASSIGN'))
    // The user's assignment at the start also begins with ASSIGN, so only the last five names are
    // compared. They run from the organization down to the asset project.
    expect(assigned.slice(-5)).toEqual([
      'ASSIGN_ORGANIZATION',
      'ASSIGN_ORGANIZATION_PROFILE',
      'ASSIGN_PROJECT',
      'ASSIGN_ASSET',
      'ASSIGN_ASSET_PROJECT',
    ])
  })

  // With o1 already current, only p1, a1 and their link a1p1 are answered. The link is missing,
  // which is no failure: the model simply has no asset project afterwards.
  it('loads only what differs, and clears what is not named', async () => {
    app.dispatch(assignOrganizationToModel(at('o1')))
    $model.hydrate({ organization: link('o1'), project: link('p1'), asset: link('a1') })
    await app.arrive('p1', 'a1')
    await app.miss('a1p1')
    expect(app.ids()).toEqual({ organization: 'o1', project: 'p1', asset: 'a1' })

    // Forgets the earlier loads, so that the check below counts just the second, identical move,
    // which must load nothing and answer undefined.
    app.$get.mockClear()
    expect(
      await $model.hydrate({ organization: link('o1'), project: link('p1'), asset: link('a1') }),
    ).toBeUndefined()
    expect(app.$get).not.toHaveBeenCalled()

    // Only an organization is named, so the project and the asset of the former context have to
    // go.
    $model.hydrate({ organization: link('o2') })
    await app.arrive('o2')
    expect(app.ids()).toEqual({ organization: 'o2' })
  })

  it('leaves the model as it was when a record cannot be loaded, and answers the next caller too', async () => {
    app.dispatch(assignOrganizationToModel(at('o1')))
    // The expectation is attached before the record fails, so the rejection has a handler when it
    // happens and is not reported as unhandled.
    const failed = expect(
      $model.hydrate({ organization: link('o2'), project: link('p2') }),
    ).rejects.toThrow('no p2')
    await app.fail('p2')
    await failed
    expect(app.ids()).toEqual({ organization: 'o1' })

    const next = $model.hydrate({ organization: link('o3') })
    await app.arrive('o3')
    expect(await next).toMatchObject({ organization: at('o3') })
    expect(app.ids()).toEqual({ organization: 'o3' })
  })

  // Each choice is made while the move to o2 is still loading. The return case matters because o1
  // is still current: there is nothing to load, yet it has to keep o2 from taking over.
  it.each([
    ['move', () => $model.hydrate({ organization: link('o3') }), { organization: 'o3' }],
    ['return', () => $model.hydrate({ organization: link('o1') }), { organization: 'o1' }],
    ['selection', () => app.dispatch(selectedProject('p3')), { organization: 'o1', project: 'p3' }],
    [
      'assignment',
      () => app.dispatch(assignAssetToModel(at('a3'))),
      { organization: 'o1', asset: 'a3' },
    ],
  ])('gives way to a later %s, and still answers its caller', async (_name, choose, expected) => {
    app.dispatch(assignOrganizationToModel(at('o1')))
    const first = $model.hydrate({ organization: link('o2') })
    choose()
    // Answers just the loads a case has asked for: o3 for the move, p3 for the selection, and none
    // for the other two.
    for (const id of ['o3', 'p3']) if (Object.values(expected).includes(id)) await app.arrive(id)
    // The overtaken record comes last. The first caller still receives o2, while the store keeps
    // what was chosen later.
    await app.arrive('o2')
    expect(await first).toMatchObject({ organization: at('o2') })
    expect(app.ids()).toEqual(expected)
  })
})

describe("the legacy layer's window on the model", () => {
  // The string is cast to pass the compiler, and must end up as null in the store. A field that
  // was never set reads as undefined.
  it('reads and writes the store, and never puts an id in the place of a record', () => {
    $model.project = at('p1')
    $model.asset = 'a1' as never
    expect([$model.project, $model.asset, $model.userPreferences]).toEqual([
      at('p1'),
      null,
      undefined,
    ])
    expect($model.serialize()).toMatchObject({ organization: null, project: { id: 'p1' } })
  })

  // An AppModel has been constructed by beforeEach, and translate still throws here: the
  // constructor alone does not make the texts available.
  it('has no texts before it has been built', () => {
    expect(() => translate('mainmenu.home.label', 'label')).toThrow('AppModel has not been')
  })
})
