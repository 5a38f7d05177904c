import { Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { sendHttpRequest } from '~/platform/http-client'
import { SyncStatus } from '~/state/enums'
import { failure, json, type Row, runList, urlOf } from '../list-fixture'

vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)
const posts = () => http.mock.calls.map(urlOf).filter((url) => url?.endsWith('_sync'))

/** A chat with one message that was written without a network, and then left for another. */
const leaveChat = () => {
  const online$ = new Subject<null>()
  const user = { id: 'u1' }
  provideSignedInUserId(() => user.id)
  const { actions, dispatch, getSlice } = runList({
    syncModelPath: (chatId) => `chats/${chatId}/_sync`,
    syncModelActionsTypes: [],
    useSyncUpdates: true,
    canSyncCreate: true,
    isOnline$: () => online$,
  })
  const open = (parentId: string) => dispatch(actions.initList({ parentId }))
  const leave = (parentId: string) => dispatch(actions.destroyList({}, { parentId }))
  const syncStatus = SyncStatus.PENDING
  const message = { requestId: 'r1', name: 'On my way', syncStatus } as unknown as Row
  open('c1')
  const written = { list: { r1: message }, updates: { r1: { status: syncStatus } } }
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
  expect(posts()).toHaveLength(1)
  expect(getSlice()).toMatchObject({
    list: { s1: { syncStatus: SyncStatus.SUCCESS } },
    updates: {},
  })
})

it('a message never goes out in the name of the next member', () => {
  const { getSlice, leave, open, reachServer, user } = leaveChat()
  user.id = 'u2'
  reachServer()
  leave('c2')
  open('c1')
  reachServer()
  expect(posts()).toEqual([])
  expect(getSlice().list).toEqual({})
})
