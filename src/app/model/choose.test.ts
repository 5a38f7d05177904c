/*
 * Runs the store with the epics of the model and checks what becomes of a choice while its record
 * loads, fails, is missing or is overruled. The cases dispatch actions, then settle the loads by
 * id in an order of their own, and compare the ids that the model holds. Later groups look at the
 * live items, which follow the chosen id before the record is there, and at the user's profile.
 * Time is faked, so the pause between two live items passes only when a case advances the clock.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { getId } from '~/core-utilities/links'
import {
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  assignUserToModel,
  hydrateProject,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from './actions'
import { getPending } from './choices'
import { getAsset, getAssetProject, getProject } from './selectors'
import { at, startTestModel } from './test-model'

let app: ReturnType<typeof startTestModel>

// The clock is faked before the model starts, so that timers set while it starts are faked too.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  app = startTestModel()
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

describe('choosing a record', () => {
  it('makes it the current one; the last choice counts', async () => {
    app.dispatch(selectedProject('p1'))
    app.dispatch(selectedProject('p2'))
    // The answers come in reverse. When `p2` is assigned its choice is no longer pending, so the
    // late `p1` matches nothing and is dropped.
    await app.arrive('p2', 'p1')
    expect(app.ids()).toEqual({ project: 'p2' })
    app.dispatch(selectedProject(null))
    expect(app.ids()).toEqual({})
  })

  it('leaves none when the record cannot be had, and goes on working', async () => {
    app.dispatch(assignProjectToModel(at('p0')))
    app.dispatch(selectedProject('p1'))
    await app.fail('p1')
    expect(app.ids()).toEqual({})

    // Here `$get` throws at once instead of returning a promise that rejects. That must end up as
    // an ordinary failed load and not end the epic, or the choice of `p2` after it would go
    // unanswered.
    app.$get.mockImplementationOnce(() => {
      throw new Error('"a/b" is not the id of a record')
    })
    app.dispatch(selectedProject('a/b'))
    app.dispatch(selectedProject('p2'))
    await app.arrive('p2')
    expect(app.ids()).toEqual({ project: 'p2' })
  })

  // Each of these replaces or ends the pending choice of `p1`. The hydration is not answered in
  // this case, so it leaves no project, while the organization stays.
  it.each([
    ['an assignment', () => assignProjectToModel(at('p2')), { organization: 'o1', project: 'p2' }],
    ['a hydration', () => hydrateProject({ nextPrjId: 'p2' }), { organization: 'o1' }],
    ['a change of organization', () => assignOrganizationToModel(at('o2')), { organization: 'o2' }],
  ])('gives way to %s that comes while it loads', async (_name, overrule, expected) => {
    app.dispatch(assignOrganizationToModel(at('o1')))
    app.dispatch(selectedProject('p1'))
    app.dispatch(overrule())
    await app.arrive('p1')
    expect(app.ids()).toEqual(expected)
  })

  it('counts in the organization that was chosen before it, however late that has loaded', async () => {
    app.dispatch(assignOrganizationToModel(at('o1')))
    app.dispatch(selectedOrganization('o2'))
    app.dispatch(selectedProject('p2'))
    // The project arrives before its organization. Since `o2` counts as entered from the choice
    // on, its later assignment is an expected one and leaves the project alone. The second half
    // runs through the other order.
    await app.arrive('p2', 'o2')
    expect(app.ids()).toEqual({ organization: 'o2', project: 'p2' })
    app.dispatch(selectedOrganization('o3'))
    app.dispatch(selectedProject('p3'))
    await app.arrive('o3', 'p3')
    expect(app.ids()).toEqual({ organization: 'o3', project: 'p3' })
  })

  it('waits for the network, and leaves nothing else in its place meanwhile', async () => {
    // The getter reads the same subject, so the flag and the stream cannot disagree.
    const online$ = new BehaviorSubject(false)
    const connection = {
      online$,
      get online() {
        return online$.value
      },
    }
    app = startTestModel({ services: { FirebaseConnectionService: connection } })
    app.dispatch(assignAssetToModel(at('a1')))
    app.dispatch(selectedAsset('a2'))
    await app.fail('a2')
    // The failed load has put none in the place of `a1`, and the live item of `a2` waits for its
    // pause to pass. The choice itself is still pending, which is why `a2` is followed 10 ms later
    // and loaded again once the network is back.
    expect([app.ids(), app.getState().model.observables.asset.id]).toEqual([{}, null])
    await vi.advanceTimersByTimeAsync(10)
    expect(app.getState().model.observables.asset.id).toBe('a2')
    online$.next(true)
    await app.arrive('a2')
    expect(app.ids()).toEqual({ asset: 'a2' })
  })

  it('forgets what has gone', async () => {
    app.dispatch(selectedProject('p1'))
    await app.miss('p1')
    expect(app.names()).toContain('PROJECT_DELETED')
    // The loss is followed by a choice of none, and assigning null ends that one too, so no entry
    // is left behind.
    expect(getPending(app.getState(), 'project')).toBeUndefined()
  })

  it('outlives a fresh copy of the same organization', async () => {
    app.dispatch(assignOrganizationToModel(at('o1')))
    app.dispatch(selectedAsset('a1'))
    // The id equals that of the organization already entered, so the pending asset is kept.
    // Another id would have reset it.
    app.dispatch(assignOrganizationToModel(at('o1')))
    await app.arrive('a1')
    expect(app.ids()).toEqual({ organization: 'o1', asset: 'a1' })
  })
})

describe('while a chosen record is on its way', () => {
  // The ids that the live items stand for, in contrast to `current`, which has the ids of the
  // records that the selectors give out.
  const followed = () => {
    const { asset, assetProject } = app.getState().model.observables
    return [asset.id, assetProject.id]
  }
  const current = () =>
    [getProject, getAsset, getAssetProject].map((get) => getId(get(app.getState())))
  const roof = { id: 'a2', name: 'Roof' }

  beforeEach(async () => {
    app.dispatch(assignProjectToModel(at('p1')))
    app.dispatch(assignAssetToModel(at('a1')))
    app.dispatch(assignAssetProjectToModel(at('a1p1')))
    // Gives the live items time to start, so that each case begins with settled ones.
    await vi.advanceTimersByTimeAsync(10)
    expect([followed(), current()]).toEqual([
      ['a1', 'a1p1'],
      ['p1', 'a1', 'a1p1'],
    ])
  })

  it('its row stands for it, and nobody works on the former one', async () => {
    // The id `a2p1` is that of the asset followed by that of the project, so the listed row fits
    // the project that shows.
    app.dispatch(selectedAsset('a2', { asset: roof, assetProject: { id: 'a2p1' } }))
    await vi.advanceTimersByTimeAsync(10)
    expect(app.actions.map(({ payload }) => payload)).toContainEqual({ id: 'a2', listedItem: roof })
    expect([followed(), current()]).toEqual([
      ['a2', 'a2p1'],
      ['p1', null, null],
    ])
    // The asset's own record is there now, but none for `a2p1` was assigned, so that selector
    // still gives null.
    await app.arrive('a2')
    expect([followed(), current()]).toEqual([
      ['a2', 'a2p1'],
      ['p1', 'a2', null],
    ])
    // An assignment of none overrules the row from the list.
    app.dispatch(assignAssetProjectToModel(null))
    expect(followed()).toEqual(['a2', null])
  })

  it('it is in no project that nobody told of', async () => {
    app.dispatch(selectedAsset('a2'))
    await vi.advanceTimersByTimeAsync(10)
    expect(followed()).toEqual(['a2', null])
  })

  it('nothing of the former organization shows', async () => {
    // The project and the asset go back to being looked up, so their ids are unknown at once,
    // without any timer. The model may still hold the former records.
    app.dispatch(selectedOrganization('o2'))
    expect(current()).toEqual([null, null, null])
  })
})

describe('the profile of the user', () => {
  it('follows the user', async () => {
    app.dispatch(assignUserToModel(at('u1')))
    await app.arrive('u1')
    expect(app.ids()).toEqual({ user: 'u1', userProfile: 'u1' })
    app.dispatch(assignUserToModel(null))
    expect(app.ids()).toEqual({})
  })
})

describe('a live item', () => {
  // Reduces the actions of live items to their type and the id from the payload, or the meta where
  // the payload has no id.
  const steps = () =>
    app.actions
      .filter(({ type }) => type.startsWith('@@asset/') || type.startsWith('@@organization/'))
      .map(({ type, payload, meta }) => [type, (payload as { id?: string }).id ?? meta])

  it('moves to the next record at once, with a breath between the two', async () => {
    app.dispatch(selectedAsset('a1'))
    app.dispatch(selectedAsset('a2'))
    // The former item is destroyed in the same turn as the choice, while the start of `a2` waits
    // for the clock.
    expect(steps()).toEqual([
      ['@@asset/INIT_ITEM', 'a1'],
      ['@@asset/DESTROY_ITEM', { id: 'a1' }],
    ])
    await vi.advanceTimersByTimeAsync(10)
    await app.arrive('a2')
    expect(steps().slice(2)).toEqual([['@@asset/INIT_ITEM', 'a2']])
  })

  it('starts once, also when the record has loaded within that breath', async () => {
    app.dispatch(selectedAsset('a1'))
    app.dispatch(selectedAsset('a2'))
    await app.arrive('a2')
    // Twice the pause, so that a second start would show up in the list.
    await vi.advanceTimersByTimeAsync(20)
    expect(steps().slice(2)).toEqual([['@@asset/INIT_ITEM', 'a2']])
  })

  it('ends with its record', async () => {
    app.dispatch(selectedOrganization('o1'))
    await app.fail('o1')
    expect(steps()).toEqual([
      ['@@organization/INIT_ITEM', 'o1'],
      ['@@organization/DESTROY_ITEM', { id: 'o1' }],
    ])
  })
})
