/*
 * Drives a list of notes through its sync epics with fake timers and a mocked HTTP call, and
 * checks both the requests sent and the sync state left in the slice. `start` builds the list,
 * teaches its reducer to store a note as an unsent change, and signs a member in. Each test then
 * steers three things: whether the server is reachable, by ping actions; which token is current,
 * by a mutable holder; and how the server answers, by the mock. A mocked answer arrives
 * synchronously unless a Subject holds it back, so the clock matters only for throttling and
 * retries.
 */
import { of, Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { type HttpRequestConfig, type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { getSyncStatus, SyncStatus } from '~/state/enums'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import { failure, json, type Row, runList } from '~/state/lists/test-list'
import { pingServerError, pingServerSuccess } from '~/state/server/ping-actions'
import { firebaseAuthSuccess, requestLogout } from '~/state/session-actions'

vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)
const { PENDING, IN_PROGRESS, IN_PROGRESS_W_PENDING, SUCCESS } = SyncStatus

/** What a member notes in the field, under a request id of the device. */
const note = makeActionCreator<{ requestId: string; name: string }>('@@notes/NOTE')
const SYNC = 'B/notes/_sync'
/**
 * Names from the sync requests alone, in the order they went out. Page requests of the list use
 * other URLs and are left out.
 */
const sent = () => {
  const calls = http.mock.calls.map(([config]) => config).filter(({ url }) => url === SYNC)
  return calls.map(({ body }) => JSON.parse(body as string).name)
}

/** The server's record of what was sent. */
const accept =
  (id?: string) =>
  ({ body = '{}' }: HttpRequestConfig) => {
    const { name } = JSON.parse(body as string)
    // Without a fixed id each note gets a server id of its own, so `r1` comes back as `s-r1`. With
    // one, every answer carries the same id, which suits tests with a single note.
    return json({ id: id ?? `s-${name}`, name })
  }

/**
 * With `isRead` false the action that marks the stored state as read is held back, so that a test
 * can send it at a moment of its own.
 */
const start = (isRead = true) => {
  const token = { current: 'first' }
  const list = runList({
    ...BASE_REDUX_LIST_OPTIONS,
    baseApiUrl: 'B',
    getToken: () => token.current,
    hasParentId: false,
    listPath: 'notes',
    syncModelPath: 'notes/_sync',
    useSyncUpdates: true,
    canSyncCreate: true,
    syncModelActionsTypes: [note.TYPE],
  })
  const { reducer, getListId, updatesReducer } = list.reducers
  type State = ReduxObservableListState<Row>
  // Stands in for a feature's own reducer: it writes the item and its entry in `updates` in one
  // step, under the same key. Every other action goes to the list's reducer unchanged.
  const noteOr = (state: State | undefined, action: ReduxAction): State => {
    if (!state || action.type !== note.TYPE) return reducer(state, action)
    const { requestId, name } = action.payload as { requestId: string; name: string }
    // A note may already be listed under another key than its request id, so it is looked up
    // first. Only when nothing is found does the request id become the key, as for the first note
    // `r1`.
    const key = getListId(undefined, requestId, state.list) ?? requestId
    // The next status depends on the present one: a new note becomes PENDING, while one whose
    // request is under way becomes IN_PROGRESS_W_PENDING, so that the later text is not taken as
    // sent.
    const syncStatus = getSyncStatus(state.updates?.[key])
    const item = { ...(state.list[key] as Row), requestId, name, syncStatus }
    return {
      ...state,
      list: { ...state.list, [key]: item },
      updates: updatesReducer(state.updates ?? {}, key, syncStatus),
    }
  }
  list.replaceReducer(noteOr as never)
  list.dispatch(firebaseAuthSuccess('u1') as ReduxAction)
  if (isRead) list.dispatch({ type: 'REDUX_STORAGE_LOAD', payload: {} })
  return {
    ...list,
    token,
    note: (id: string, name = id) => list.dispatch(note({ requestId: id, name })),
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  // The reset also removes one-time answers that an earlier test left unused.
  http.mockReset().mockImplementation(accept('s1'))
})
afterEach(() => vi.useRealTimers())

describe('what is noted in the field', () => {
  it('waits without a network, goes out once when the server is reached, and settles', () => {
    const list = start()
    list.dispatch(pingServerError())
    for (const id of ['r1', 'r2', 'r3']) list.note(id)
    vi.advanceTimersByTime(60_000)
    expect(http).not.toHaveBeenCalled()
    http.mockImplementation(accept())
    list.dispatch(pingServerSuccess())
    vi.advanceTimersByTime(60_000)
    expect(sent()).toEqual(['r1', 'r2', 'r3'])
    expect(list.getSlice()).toMatchObject({
      updates: {},
      list: { 's-r1': { id: 's-r1', name: 'r1', syncStatus: SUCCESS } },
    })
  })

  it('is sent again with what changed while it was under way', () => {
    const list = start()
    const answer$ = new Subject<HttpResponse>()
    // Only the first request waits on this Subject. The second one falls back to the default
    // answer, `s1`.
    http.mockReturnValueOnce(answer$)
    list.dispatch(pingServerSuccess())
    list.note('r1', 'first')
    vi.advanceTimersByTime(1000)
    list.note('r1', 'second')
    expect(list.getSlice().updates).toEqual({ r1: { status: IN_PROGRESS_W_PENDING } })
    // A whole minute brings no second request, because an item has one attempt under way at a
    // time.
    vi.advanceTimersByTime(60_000)
    expect(sent()).toEqual(['first'])
    // The answer also completes the Subject. The changed note follows at once, without the clock
    // moving: its status said that more was pending.
    json({ id: 's1' }).subscribe(answer$)
    expect(sent()).toEqual(['first', 'second'])
    expect(list.getSlice()).toMatchObject({
      updates: {},
      list: { s1: { name: 'second', syncStatus: SUCCESS } },
    })
  })

  it.each([
    ['the server fails', failure(503)],
    ['it takes too long', failure(408)],
    ['there are too many requests', failure(429)],
    [
      'a log-in page of the network answers',
      of({
        status: 200,
        responseType: 'json',
        response: null,
        responseHeaders: { 'content-type': 'text/html; charset=utf-8' },
      } as unknown as HttpResponse),
    ],
  ])('stays and is sent again soon when %s', (_name, answer) => {
    const list = start()
    http.mockReturnValueOnce(answer)
    list.dispatch(pingServerSuccess())
    list.note('r1')
    // After one second the failed note is pending again, with one request made. The second request
    // falls between one and two seconds, and gets the default answer.
    vi.advanceTimersByTime(1000)
    expect(list.getSlice().updates).toEqual({ r1: { status: PENDING } })
    vi.advanceTimersByTime(1000)
    expect(sent()).toEqual(['r1', 'r1'])
    expect(list.getSlice().list).toHaveProperty('s1')
  })

  it('outlives a token that has expired, and waits for the next one or the next ping', () => {
    const list = start()
    // Every request is refused, so the counts below show what starts a new attempt: not time, but
    // a ping or another token.
    http.mockImplementation(() => failure(401))
    list.dispatch(pingServerSuccess())
    list.note('r1')
    vi.advanceTimersByTime(60_000)
    expect(sent()).toHaveLength(1)
    list.dispatch(pingServerSuccess())
    vi.advanceTimersByTime(60_000)
    expect(sent()).toHaveLength(2)
    expect(list.getSlice().updates).toEqual({ r1: { status: PENDING } })
    http.mockImplementation(accept('s1'))
    // The holder has to change before the next action, since the token is read again on each
    // action. The type of that action plays no part.
    list.token.current = 'second'
    list.dispatch({ type: 'TOKEN_REFRESHED', payload: {} })
    vi.advanceTimersByTime(1000)
    expect(list.getSlice()).toMatchObject({ updates: {}, list: { s1: { name: 'r1' } } })
  })

  it('outlives a moment without any token', () => {
    const list = start()
    list.token.current = ''
    list.dispatch(pingServerSuccess())
    list.note('r1')
    // No attempt can succeed here, yet the note stays pending for the whole minute and is not
    // dropped.
    vi.advanceTimersByTime(60_000)
    expect(list.getSlice().updates).toEqual({ r1: { status: PENDING } })
  })

  it('is dropped only when the server refuses it for good', () => {
    const list = start()
    // Unlike the 401, 408, 429 and 503 above, a 400 is final and is reported to the logger.
    http.mockImplementation(() => failure(400))
    list.dispatch(pingServerSuccess())
    list.note('r1')
    vi.advanceTimersByTime(1000)
    expect(list.getSlice()).toMatchObject({ list: {}, updates: {} })
    expect(list.options.logger.error).toHaveBeenCalledWith(
      { err: { status: 400 } },
      'Unexpected error in attemptSync',
    )
  })

  it('is settled by an attempt that was under way when the network went', () => {
    const list = start()
    const answer$ = new Subject<HttpResponse>()
    http.mockReturnValueOnce(answer$)
    list.dispatch(pingServerSuccess())
    list.note('r1')
    vi.advanceTimersByTime(1000)
    // This ends the search for pending items but not the request that already runs. So `r1` is
    // still settled by its late answer, while `r2`, noted afterwards, stays pending.
    list.dispatch(requestLogout() as ReduxAction)
    expect(list.getSlice().updates).toEqual({ r1: { status: IN_PROGRESS } })
    json({ id: 's1' }).subscribe(answer$)
    list.note('r2')
    vi.advanceTimersByTime(60_000)
    expect(list.getSlice().updates).toEqual({ r2: { status: PENDING } })
  })
})

it('what was noted before a restart goes out when the app has read it again', () => {
  const list = start(false)
  list.dispatch(list.actions.initList())
  list.dispatch(pingServerSuccess())
  // Forgets the calls made so far but keeps the default answer.
  http.mockClear()
  const kept = { requestId: 'r1', name: 'r1', syncStatus: PENDING } as unknown as Row
  const updates = { r1: { status: PENDING } }
  // Putting items back is not among the actions that trigger a sync, so nothing goes out yet even
  // though the server is reachable.
  list.dispatch(list.actions.hydrateList({ ...list.getSlice(), list: { r1: kept }, updates }))
  expect(sent()).toEqual([])
  list.dispatch({ type: 'REDUX_STORAGE_LOAD', payload: {} })
  expect(sent()).toEqual(['r1'])
})
