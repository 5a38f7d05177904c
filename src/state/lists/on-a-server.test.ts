/*
 * Runs a list's actions and streams against a test server over HTTP, covering paging, change
 * notices and a note written offline. One server, user token and organization are made once and
 * shared by both tests. Each test builds its own list with runList, dispatches actions or pushes
 * into a Subject, and then polls the slice through settle, since answers come at times that the
 * test does not control.
 */
import { Subject } from 'rxjs'
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { SyncStatus, ViewMode } from '~/state/enums'
import { collectionOf, createRecord, type Feature, linksIn, linkTo } from '../../../services/model'
import { startTestServer, type TestServer } from '../../../services/test-server'
import { notifyOf, type Row, runList } from './test-list'

/** Notes that members write in the field. */
const notes: Feature = {
  collections: [
    {
      name: 'notes',
      fields: { name: { type: 'text' }, author: { type: 'link', to: 'users' } },
      belongsTo: [{ link: 'author', list: 'notes' }],
      rights: { read: () => true, create: () => true, update: () => true, delete: () => true },
    },
  ],
  lists: [
    {
      path: 'notes-of-mine',
      entries: ({ store, uid }) => linksIn(store, linkTo('users', uid), 'notes'),
      sync: (context, _parent, { name }) => {
        // The author comes from the context, so the payload decides nothing but the name.
        const note = { name, author: context.uid }
        return linkTo('notes', createRecord(context, collectionOf(context, 'notes'), note))
      },
    },
  ],
}

let server: TestServer
let token: string
let org: string

// The order matters: signing up needs the running server, and creating the organization needs the
// token.
beforeAll(async () => {
  server = await startTestServer({ features: [notes] })
  token = (await server.signUp('Ann Lee')).idToken
  const response = await fetch(`${server.url}/api/organizations`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: JSON.stringify({ name: 'Crew' }),
  })
  org = (await response.json()).id
})
afterAll(() => server.stop())

// The streams' own timers alone: the network keeps real time.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] }))
afterEach(() => vi.useRealTimers())

/** Waits for the server in real time, while the streams' own waiting passes a hundred times faster. */
const settle = (check: () => void) =>
  vi.waitFor(
    () => {
      vi.advanceTimersByTime(1000)
      check()
    },
    { interval: 10 },
  )

/**
 * A function, because server and token have no value until beforeAll has run.
 */
const access = () => ({ baseApiUrl: `${server.url}/api`, getToken: () => token, crossDomain: true })

it('a list loads, pages and follows its changes, through a lost network too', async () => {
  const change$ = new Subject<null>()
  const site = (name: string) => ({ name, organization: linkTo('organizations', org) })
  // Ids run from s1 to s45, which makes pages of 20, 20 and 5.
  for (let index = 1; index <= 45; index += 1)
    server.write({ [`projects/s${index}`]: site(`Site ${index}`) })
  const { actions, dispatch, getSlice } = runList({
    ...access(),
    listPath: (parentId) => `organizations/${parentId}/projects`,
    syncNotifier: notifyOf(change$),
  })
  const size = () => Object.keys(getSlice().list).length
  const loadPage = () => dispatch(actions.loadPage({}, { parentId: org }))

  dispatch(actions.initList({ parentId: org }))
  await settle(() => expect(getSlice()).toMatchObject({ mode: ViewMode.SUCCESS, total: 45 }))
  expect(size()).toBe(20)

  // loadPage is dispatched only once after this, so reaching 40 items shows that the list asks
  // again by itself.
  server.addFault({ path: '/api/organizations', times: 2, isCut: true })
  loadPage()
  await settle(() => expect(size()).toBe(40))
  expect(getSlice()).toMatchObject({ currentPage: 2, hasMore: true, isLoadingPage: false })

  server.write({ 'projects/s2/name': 'Site 2 b', 'projects/s3': null })
  change$.next(null)
  // Removing s3 takes the total from 45 to 44; waiting for that makes the checks below look at the
  // synced list.
  await settle(() => expect(getSlice().total).toBe(44))
  expect(getSlice().list).toMatchObject({ s2: { name: 'Site 2 b' }, s41: { name: 'Site 41' } })
  expect(getSlice().list).not.toHaveProperty('s3')
})

it('a note that was written without a network reaches the server once, and takes its id', async () => {
  const online$ = new Subject<null>()
  const { actions, dispatch, getSlice, ...list } = runList({
    ...access(),
    hasParentId: false,
    listPath: 'notes-of-mine',
    syncModelPath: 'notes-of-mine/_sync',
    syncModelActionsTypes: [],
    useSyncUpdates: true,
    canSyncCreate: true,
    isOnline$: () => online$,
  })
  const syncStatus = SyncStatus.PENDING
  const note = { requestId: 'r1', name: 'Rust on bolt 7', syncStatus } as unknown as Row
  const kept = { list: { r1: note }, updates: { r1: { status: syncStatus } } }
  // hydrateList replaces the whole slice, so the kept note and its pending status are laid over a
  // full initial state.
  dispatch(actions.hydrateList({ ...list.reducers.initialState, ...kept }))

  server.addFault({ path: '/api/notes-of-mine/_sync', isCut: true })
  online$.next(null)
  // An entry in updates stands for something still to be sent, so an empty map means that the note
  // has been settled.
  await settle(() => expect(getSlice().updates).toEqual({}))
  const stored = Object.entries(server.read('notes') as Record<string, Row>)
  expect(stored.map(([, { name }]) => name)).toEqual(['Rust on bolt 7'])
  const [id = ''] = stored[0] ?? []
  // The note was held under r1 and is now found under the id that the server gave it.
  expect(getSlice().list).toMatchObject({ [id]: { id, syncStatus: SyncStatus.SUCCESS } })
})
