/*
 * Plays sign-ins, choices and late answers against the last accessed epics, to see which of
 * several sources decides where the member lands. Time is faked, database reads stay open until
 * the test answers them, and writes are collected in a map. A typical test signs in, lets records
 * arrive in a chosen order and compares the ids in the model.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { modelEpics } from '~/app/model'
import {
  assignOrganizationToModel,
  assignProjectToModel,
  assignUserToModel,
  hydrateOrganization,
  selectedOrganization,
  selectedProject,
} from '~/app/model/actions'
import { at, startTestModel } from '~/app/model/test-model'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { storage } from '~/core-utilities/storage'
import { firebaseAuthSuccess } from '~/state/session-actions'
import * as lastAccessed from '.'

const CACHE = 'REDUX_userPrefs'

/** What was written to the database, by its place. */
let written: Map<string, string>
/** Reads of the database, which answer when the test says so. */
let reads: Map<string, (value: string | null) => void>
let app: ReturnType<typeof startTestModel>

/**
 * A second read of the same place replaces the first one's resolver, so only the latest can be
 * answered.
 */
const read = (place: string) => new Promise<string | null>((resolve) => reads.set(place, resolve))
/**
 * Places are joined into paths: refTo('o1').child('project') reads and writes at 'o1/project'.
 */
const refTo = (place: string) => ({
  child: (name: string) => refTo(`${place}/${name}`),
  set: async (value: string) => void written.set(place, value),
  once: async () => {
    const value = await read(place)
    return { val: () => value }
  },
})

beforeEach(() => {
  vi.useFakeTimers()
  written = new Map()
  reads = new Map()
  provideSignedInUserId(() => 'u1')
  // The module also exports the userPrefs reducer; it is not among modelEpics, so the filter
  // leaves it out. Filtering that list rather than starting these values keeps the order in which
  // the epics react.
  const epics: readonly unknown[] = Object.values(lastAccessed)
  app = startTestModel({
    epics: modelEpics.filter((epic) => epics.includes(epic)),
    services: {
      UserDomain: { $getAppStateRelationRef: (_user: string, org: string) => refTo(org) },
      UserPreferenceDomain: {
        setLastOrgId: async (_user: string, org: string) => void written.set('last', org),
        getLastOrgId: () => read('last'),
      },
    },
  })
  // Vitest runs a function returned from beforeEach as cleanup; storage and the user id would
  // otherwise carry over into the next test.
  return () => {
    storage.set(CACHE, null)
    sessionStorage.clear()
    provideSignedInUserId(() => null)
    vi.useRealTimers()
  }
})

const item = (id: string) => ({ id, label: id.toUpperCase() })
const remember = (organizations: string[], projects: Record<string, string>) =>
  storage.set(CACHE, {
    userId: 'u1',
    lastAccessedOrganizations: organizations.map(item),
    lastAccessedProjects: Object.fromEntries(
      Object.entries(projects).map(([org, project]) => [org, [item(project)]]),
    ),
  })
/**
 * Zero milliseconds keep the clock where it is but let pending promises run.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
const answer = async (place: string, value: string | null) => {
  reads.get(place)?.(value)
  await settle()
}
const signIn = async () => {
  app.dispatch(firebaseAuthSuccess('u1'))
  app.dispatch(assignUserToModel(at('u1')))
  await settle()
}

it('opens with what the member worked on last, also on another device', async () => {
  remember(['o1'], { o1: 'p1' })
  await signIn()
  await app.arrive('o1')
  // The cache names no asset for o1, so this one has to come from the database.
  await answer('o1/asset', 'a1')
  await app.arrive('p1', 'a1')
  expect(app.ids()).toEqual({ user: 'u1', organization: 'o1', project: 'p1', asset: 'a1' })
})

it('stays in its own place when the page is loaded anew, wherever other tabs have gone', async () => {
  const place = { organization: 'o1', project: 'p1', asset: null }
  sessionStorage.setItem('REDUX_place', JSON.stringify({ userId: 'u1', ...place }))
  // The shared cache has o2 at its head and p7 as the latest project of o1; the tab's own place
  // must win over both.
  remember(['o2', 'o1'], { o1: 'p7', o2: 'p8' })
  await signIn()
  await app.arrive('o1')
  await answer('o1/asset', null)
  await app.arrive('p1')
  expect(app.ids()).toMatchObject({ organization: 'o1', project: 'p1' })
  expect(app.$get).not.toHaveBeenCalledWith('p7')
})

it('goes to where a link leads, whatever else still loads', async () => {
  remember(['o1'], { o1: 'p1', o2: 'p7' })
  await signIn()
  app.dispatch(hydrateOrganization({ userId: 'u1', nextOrgId: 'o2', nextPrjId: 'p9' }))
  // The cache led to o1, whose record is still to come when the link is followed; it must not
  // displace o2.
  await app.arrive('o2', 'me@o2', 'p9', 'o1')
  expect(app.ids()).toEqual({ user: 'u1', organization: 'o2', orgProfile: 'me@o2', project: 'p9' })
  expect(app.$get).not.toHaveBeenCalledWith('p7')
})

it('keeps to what the member has chosen when older answers arrive', async () => {
  await signIn()
  app.dispatch(selectedOrganization('o3'))
  // The answer comes after o3 was chosen, so o1 must not even be loaded.
  await answer('last', 'o1')
  await app.arrive('o3')
  app.dispatch(selectedProject('p5'))
  await answer('o3/project', 'p1')
  await app.arrive('p5')
  expect(app.ids()).toMatchObject({ organization: 'o3', project: 'p5' })
  expect(app.$get).not.toHaveBeenCalledWith('o1')
})

it('remembers a project in its own organization only', async () => {
  const projectOf = (org: string, id: string) =>
    ({ $id: id, name: id.toUpperCase(), organization: { id: org } }) as never
  await signIn()
  app.dispatch(assignOrganizationToModel({ $id: 'o1', name: 'O1' } as never))
  // p9 belongs to o2 while o1 is current, so it reaches neither the list nor the database.
  app.dispatch(assignProjectToModel(projectOf('o2', 'p9')))
  app.dispatch(assignProjectToModel(projectOf('o1', 'p1')))
  // The phone build renews its tokens every now and then.
  app.dispatch(firebaseAuthSuccess('u1'))
  app.dispatch(assignProjectToModel(projectOf('o1', 'p2')))
  app.dispatch(assignProjectToModel(null))
  const { lastAccessedOrganizations, lastAccessedProjects } = app.getState().userPrefs
  expect(lastAccessedOrganizations).toEqual([item('o1')])
  // p1 goes in, p2 goes before it, and deselecting puts null at the head.
  expect(lastAccessedProjects).toEqual({ o1: [null, item('p2'), item('p1')] })
  // Deselecting writes nothing: p2 stays the stored project.
  expect(Object.fromEntries(written)).toEqual({ last: 'o1', 'o1/project': 'p2' })
})

it('brings the last change to the device too', async () => {
  const choose = (id: string) =>
    app.dispatch(assignOrganizationToModel({ $id: id, name: id.toUpperCase() } as never))
  await signIn()
  choose('o1')
  await vi.advanceTimersByTimeAsync(50)
  choose('o2')
  // The clock now stands 50 + 100 = 150 ms after the first change, past the throttle of 100 ms and
  // the delay of 10 ms.
  await vi.advanceTimersByTimeAsync(100)
  expect(storage.get(CACHE)).toMatchObject({
    userId: 'u1',
    lastAccessedOrganizations: [item('o2'), item('o1')],
  })
})
