/*
 * Checks that a change made without a network survives leaving its screen: it is still sent, it is
 * back in the list on return, and it stays with the member who made it. `leaveChat` sets up the
 * common start, a pending message in `c1` with `c2` now open. The tests then reach the server,
 * return to the chat or switch the member, and count the posts.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { sendHttpRequest } from '~/platform/http-client'
import { SyncStatus } from '~/state/enums'
import { declareList, failure, json, type Row, row, runList, urlOf } from '~/state/lists/test-list'

vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)
const posts = () => http.mock.calls.map(urlOf).filter((url) => url?.endsWith('_sync'))

/** A chat with one message that was written without a network, and then left for another. */
const leaveChat = (settings: Parameters<typeof runList>[0] = {}) => {
  // Each emission stands for the server being reached. As no model action is a trigger here, the
  // tests decide by it when sending begins.
  const online$ = new Subject<null>()
  const user = { id: 'u1' }
  provideSignedInUserId(() => user.id)
  const { actions, dispatch, getSlice } = runList({
    syncModelPath: (chatId) => `chats/${chatId}/_sync`,
    syncModelActionsTypes: [],
    useSyncUpdates: true,
    canSyncCreate: true,
    isOnline$: () => online$,
    ...settings,
  })
  const open = (parentId: string) => dispatch(actions.initList({ parentId }))
  const leave = (parentId: string) => dispatch(actions.destroyList({}, { parentId }))
  const syncStatus = SyncStatus.PENDING
  const message = { requestId: 'r1', name: 'On my way', syncStatus } as unknown as Row
  open('c1')
  const written = { list: { r1: message }, updates: { r1: { status: syncStatus } } }
  // Writes the item and its entry in `updates` together. The entry is what marks the slice as
  // having something to keep when the chat is left.
  dispatch(actions.hydrateList({ ...getSlice(), ...written }, { parentId: 'c1' }))
  leave('c1')
  open('c2')
  expect(getSlice()).toMatchObject({ list: {}, updates: {} })
  return { getSlice, leave, open, reachServer: () => online$.next(null), user }
}

beforeEach(() => {
  vi.useFakeTimers()
  http
    .mockReset()
    .mockImplementation(({ method }) =>
      json(method === 'POST' ? { id: 's1' } : { list: [], hasMore: false, total: 0 }),
    )
})
afterEach(() => {
  vi.useRealTimers()
  provideSignedInUserId(() => null)
})

it('a message reaches its chat once, though the member has left for another one', () => {
  const { getSlice, reachServer } = leaveChat()
  // The first post fails and the retry succeeds, which makes two. The second online signal below
  // must not add a third.
  http.mockImplementationOnce(() => failure(503))
  reachServer()
  vi.advanceTimersByTime(60_000)
  reachServer()
  expect(posts()).toEqual(Array(2).fill('B/chats/c1/_sync'))
  expect(getSlice()).toMatchObject({ parentId: 'c2', list: {} })
})

it('a message that still waits is in its chat again when the member comes back', () => {
  const { getSlice, leave, open, reachServer } = leaveChat()
  leave('c2')
  open('c1')
  expect(getSlice().list).toMatchObject({ r1: { name: 'On my way' } })
  reachServer()
  vi.advanceTimersByTime(60_000)
  // On return the message moves from the kept slice back to the one on screen. Were it in both, it
  // could be sent twice.
  expect(posts()).toHaveLength(1)
  expect(getSlice()).toMatchObject({
    list: { s1: { syncStatus: SyncStatus.SUCCESS } },
    updates: {},
  })
})

it('a message that still waits is not lost to what the device kept of its chat', async () => {
  const kept = { ...declareList().reducers.initialState, init: true, parentId: 'c1' }
  const text = JSON.stringify({ ...kept, list: { s0: row('s0') }, updates: {} })
  // The stored text holds only `s0` and arrives through a promise, so after the chat has been
  // opened. It must join the waiting message, not replace it.
  const localForage = { getItem: async () => text, setItem: async () => {} }
  const { getSlice, leave, open, reachServer } = leaveChat({
    cacheOptions: { localForage, getKey: (id) => id },
  })
  leave('c2')
  open('c1')
  // Advancing by zero lets the promises of the storage resolve without moving the clock.
  await vi.advanceTimersByTimeAsync(0)
  expect(Object.keys(getSlice().list)).toEqual(['s0', 'r1'])
  reachServer()
  expect(posts()).toEqual(['B/chats/c1/_sync'])
})

it('a message never goes out in the name of the next member', () => {
  const { getSlice, leave, open, reachServer, user } = leaveChat()
  // The signed-in id is read anew through the getter, so this alone changes the member. The
  // message still belongs to `u1`: it is neither sent from the kept slices nor put back when `c1`
  // opens.
  user.id = 'u2'
  reachServer()
  leave('c2')
  open('c1')
  reachServer()
  expect(posts()).toEqual([])
  expect(getSlice().list).toEqual({})
})

it('a choice in the one list of a member outlives the screen that it was made on', () => {
  const online$ = new Subject<null>()
  // Without a parent there is no id to tell one list from another. Leaving and returning show only
  // in whether the list is started, and the change is kept under an undefined parent.
  const { actions, dispatch, getSlice } = runList({
    hasParentId: false,
    listPath: 'todos',
    syncModelPath: 'todos/_sync',
    syncModelActionsTypes: [],
    useSyncUpdates: true,
    isOnline$: () => online$,
  })
  const syncStatus = SyncStatus.PENDING
  const choose = (id: string) => {
    const chosen = { id, name: 'Accepted', syncStatus }
    const changes = { list: { [id]: chosen }, updates: { [id]: { status: syncStatus } } }
    dispatch(actions.hydrateList({ ...getSlice(), ...changes }))
  }
  dispatch(actions.initList())
  choose('t1')
  dispatch(actions.destroyList())
  dispatch(actions.initList())
  expect(getSlice().list).toMatchObject({ t1: { name: 'Accepted' } })
  dispatch(actions.destroyList())
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The list is closed at this point, so the post can only come from the kept slice.
  online$.next(null)
  expect(posts()).toEqual(['B/todos/_sync'])
  vi.advanceTimersByTime(60_000)
  dispatch(actions.initList())
  // Once its outcome is known the change is no longer kept, so starting the list again does not
  // send it a second time.
  expect(posts()).toHaveLength(1)
  expect(getSlice()).toMatchObject({ list: {}, updates: {} })
})
