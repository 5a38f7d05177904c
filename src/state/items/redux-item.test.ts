/*
 * Runs a whole record, with its reducer and epics, against a mocked HTTP client and fake timers.
 * `declare` builds it with a subject that plays the server's change signal, and `start` puts it in
 * a test store, starts 't1' and gives the first answer time to arrive. The cases then swap the
 * mocked answer, fire a signal or move the clock, and check the requests, the names of the actions
 * and the slice. A few call the reducer directly.
 */
import { delay, Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Logger } from '~/core-utilities/logging/logger'
import { ownChange$ } from '~/core-utilities/own-changes'
import { type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import { ViewMode } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import { getShownMode } from '~/state/lists/list-state'
import { failure, json, notifyOf, urlOf } from '~/state/lists/test-list'
import type { ReduxObservableItemOptions } from './item-options'
import type { ReduxObservableItemState } from './item-state'
import { ReduxItem } from './redux-item'

vi.mock('~/platform/http-client')

interface Task {
  id: string
  name: string
  ETag?: string
}

const http = vi.mocked(sendHttpRequest)
const task = (name: string, ETag?: string): Task => ({ id: 't1', name, ETag })
const at = { id: 't1' }

const declare = (settings: Partial<ReduxObservableItemOptions<Task>> = {}) => {
  const change$ = new Subject<null>()
  const item = new ReduxItem<Task>({
    baseApiUrl: 'B',
    prefix: '@@task',
    getState: (state) => state as unknown as ReduxObservableItemState<Task>,
    logger: { error: vi.fn(), info: vi.fn() } as unknown as Logger,
    itemPath: (id) => `tasks/${id}`,
    itemSyncPath: (id) => `tasks/${id}`,
    deleteItemPath: (id) => `tasks/${id}`,
    syncNotifier: notifyOf(change$),
    ...settings,
  })
  return { ...item, change$ }
}

const start = (
  settings?: Partial<ReduxObservableItemOptions<Task>>,
  existingItem?: Task,
  listedItem?: Task,
) => {
  const item = declare(settings)
  // Renamed because the spread of `store` below would otherwise put the dispatched actions in
  // place of the record's action creators.
  const { actions: dispatched, ...store } = buildTestStore(item.reducers.reducer, item.epics.epics)
  store.dispatch(item.actions.initItem({ id: 't1', existingItem, listedItem }))
  // The default answer takes 1 ms, so with it the first load is over when `start` returns.
  vi.advanceTimersByTime(1)
  return { ...item, ...store, dispatched, change: () => item.change$.next(null) }
}

beforeEach(() => {
  vi.useFakeTimers()
  http.mockReset().mockImplementation(() => json({ item: task('Paint', 'v1') }).pipe(delay(1)))
})
afterEach(() => vi.useRealTimers())

describe('an observed record', () => {
  it('loads, and follows its changes by their version', () => {
    const { change, getState } = start()
    expect(urlOf(http.mock.lastCall ?? [])).toBe('B/tasks/t1')
    expect(getState()).toMatchObject({ mode: ViewMode.SUCCESS, item: { name: 'Paint' } })
    http.mockImplementation(() => json({ item: task('Paint roof', 'v2') }))
    change()
    // The first signal is answered at once and brings 'v2'; the second falls into the 5000 ms of
    // the throttle. That is why the last request still carries 'v1' here, and 'v2' only after the
    // clock has moved. With the first load that makes three requests.
    change()
    expect(http.mock.lastCall?.[0].headers).toMatchObject({ ETag: 'v1' })
    expect(getState().item?.name).toBe('Paint roof')
    http.mockImplementation(() => failure(304))
    const before = getState()
    vi.advanceTimersByTime(5000)
    expect(http.mock.lastCall?.[0].headers).toMatchObject({ ETag: 'v2' })
    expect(getState()).toBe(before)
    expect(http).toHaveBeenCalledTimes(3)
  })

  it("is looked at at once after a change of a member's own", () => {
    const { getState } = start()
    http.mockImplementation(() => json({ item: task('Paint roof', 'v2') }))
    // No time passes after this, so the request must not wait for the throttle.
    ownChange$.next()
    expect(getState().item?.name).toBe('Paint roof')
  })

  it('shows what the client holds already, and asks only whether it has changed', () => {
    http.mockImplementation(() => failure(304))
    const { change$, getState, names } = start({}, task('Held', 'v1'))
    expect(getState()).toMatchObject({ mode: ViewMode.SUCCESS, item: { name: 'Held' } })
    expect(names()).toEqual(['INIT_ITEM'])
    expect(http).toHaveBeenCalledTimes(1)
    expect(change$.observed).toBe(true)
    // Without a version the whole record is requested, and there a 304 is a failure rather than an
    // answer, hence the load error.
    const other = start({}, task('Held'))
    expect(http.mock.lastCall?.[0].headers).not.toHaveProperty('ETag')
    expect(other.names()).toEqual(['INIT_ITEM', 'LOAD_ITEM_ERROR'])
  })

  it('shows what a list on the device knows of it, also when it was never opened before', () => {
    http.mockImplementation(() => failure(0))
    // The failing request leaves the mode at SUCCESS, since a delay only sets `trouble`; the
    // repeat within 5000 ms then brings the record itself.
    const { getState } = start({}, undefined, task('Listed', 'v1'))
    expect(getState()).toMatchObject({ mode: ViewMode.SUCCESS, item: { name: 'Listed' } })
    http.mockImplementation(() => json({ item: task('Paint', 'v1') }))
    vi.advanceTimersByTime(5000)
    // The list may tell less than the record itself, so it is not asked whether it has changed.
    expect(http.mock.lastCall?.[0].headers).not.toHaveProperty('ETag')
    expect(getState()).toMatchObject({ mode: ViewMode.SUCCESS, item: { name: 'Paint' } })
  })

  it.each([
    [0, ViewMode.ENONET],
    [503, ViewMode.EOTHER],
  ])('outlives an outage with %i, and is shown as sound again when unchanged', (status, mode) => {
    const { change, getState } = start()
    http.mockImplementation(() => failure(status))
    change()
    // Long enough for the repeats to run out: one request for the load and six for the refresh
    // make seven. Only then does the slice take the error mode, and the record stays.
    vi.advanceTimersByTime(75_000)
    expect(http).toHaveBeenCalledTimes(7)
    expect(getState()).toMatchObject({ mode, item: { name: 'Paint' } })
    http.mockImplementation(() => failure(304))
    // The 304 brings no record, so `requestSync` sends the held one as a success to clear the
    // error.
    change()
    expect(getState()).toMatchObject({ mode: ViewMode.SUCCESS, err: null })
  })

  it('tells of a failed try while it waits for the next, and goes on at once when it is asked to', () => {
    http.mockImplementation(() => failure(503))
    const { actions, dispatch, getState } = start()
    expect(getState()).toMatchObject({ mode: ViewMode.LOADING, trouble: ViewMode.EOTHER })
    http.mockImplementation(() => json({ item: task('Paint') }).pipe(delay(1)))
    dispatch(actions.retryItem({}, at))
    // The retry clears `trouble` before the new answer, which is 1 ms away, so the loading state
    // can be seen in between.
    expect(getShownMode(getState())).toBe(ViewMode.LOADING)
    vi.advanceTimersByTime(1)
    expect(getShownMode(getState())).toBe(ViewMode.SUCCESS)
  })

  it('is asked for again when the server answers', () => {
    const online$ = new Subject<null>()
    http.mockImplementation(() => failure(0))
    const { getState } = start({ isOnline$: () => online$ })
    vi.advanceTimersByTime(75_000)
    expect(getState().mode).toBe(ViewMode.ENONET)
    http.mockImplementation(() => json({ item: task('Paint') }))
    // No record has been loaded yet, so this asks for the whole one. The second signal below finds
    // a slice without an error and sends nothing.
    online$.next(null)
    expect(getState()).toMatchObject({ mode: ViewMode.SUCCESS, item: { name: 'Paint' } })
    http.mockClear()
    online$.next(null)
    expect(http).not.toHaveBeenCalled()
  })

  // Two ways to the same end: a JSON answer without an item is reported as gone, and a 403 counts
  // as final in `requestSync`.
  it.each([
    ['is gone', json({})],
    ['may no longer be read', failure(403)],
  ])('is given up when it %s', (_name, answer) => {
    const { change, change$, getState, names, reducers } = start()
    http.mockReturnValue(answer)
    change()
    expect(names().slice(2)).toEqual(['LOAD_ITEM_ERROR', 'DESTROY_ITEM'])
    expect(getState()).toBe(reducers.initialState)
    expect(change$.observed).toBe(false)
  })

  it('is given up in the same way when it is already gone at first', () => {
    http.mockReturnValue(json({}))
    const { getState, names, reducers } = start()
    expect(names()).toEqual(['INIT_ITEM', 'LOAD_ITEM_ERROR', 'DESTROY_ITEM'])
    expect(getState()).toBe(reducers.initialState)
  })

  it('is deleted once, or marked when that fails', () => {
    const { actions, dispatch, getState, reducers } = start({ useDelete: true })
    // The clock stands still here, so a 501 must fail at the first try, unlike the 503 above that
    // is repeated.
    http.mockImplementation(() => failure(501))
    dispatch(actions.deleteItem({}, at))
    expect(getState()).toMatchObject({
      isDeleting: false,
      item: { name: 'Paint', isDeleting: false, deleteItemError: { status: 501 } },
    })
    const answer$ = new Subject<HttpResponse>()
    // A subject without a value keeps the first deletion open while the second is dispatched.
    http.mockClear().mockReturnValue(answer$)
    dispatch(actions.deleteItem({}, at))
    dispatch(actions.deleteItem({}, at))
    expect(http).toHaveBeenCalledTimes(1)
    expect(getState()).toMatchObject({ isDeleting: true, item: { isDeleting: true } })
    json(null).subscribe(answer$)
    expect(getState()).toBe(reducers.initialState)
  })

  it('comes from the device first, is kept there, and followed from there', async () => {
    const kept = { init: true, id: 't1', mode: 'no_network', err: {}, item: task('Kept', 'v0') }
    const localForage = {
      getItem: vi.fn(async () => JSON.stringify(kept)),
      setItem: vi.fn(async () => {}),
    }
    const { getState, names, change$ } = start({
      cacheOptions: { localForage, getKey: (id) => `task-${id}` },
    })
    // The device answers with promises, which need the async form of the timer to settle.
    await vi.advanceTimersByTimeAsync(1)
    expect(names()).toEqual(['INIT_ITEM', 'HYDRATE_ITEM_STATE', 'SYNC_ITEM_SUCCESS'])
    expect(http.mock.lastCall?.[0].headers).toMatchObject({ ETag: 'v0' })
    // One write only: hydrating is no reason to store, the refresh that follows is.
    expect(localForage.setItem.mock.calls).toEqual([['task-t1', JSON.stringify(getState())]])
    expect(change$.observed).toBe(true)
  })
})

describe('the slice of a record', () => {
  it('ignores what is meant for another record, and says so by its identity', () => {
    const { actions, getState, reducers } = start()
    const state = getState()
    // The first has another id, the second no id, and the third the right id but no case in the
    // reducer.
    for (const action of [
      actions.loadItemSuccess({ item: task('Other') }, { id: 't0' }),
      actions.destroyItem(),
      actions.deleteItemSuccess({}, at),
    ])
      expect(reducers.reducer(state, action)).toBe(state)
    expect(reducers.reducer(undefined, actions.destroyItem())).toBe(reducers.initialState)
  })

  it('keeps the record when it is opened again, and not when another is opened over it', () => {
    const { actions, getState, options, reducers } = start()
    const state = getState()
    // `toEqual`, because a repeated start builds a new object with the same content.
    expect(reducers.reducer(state, actions.initItem({ id: 't1' }))).toEqual(state)
    // The slice is left not started: `init` is false and the record of 't1' is gone.
    expect(reducers.reducer(state, actions.initItem({ id: 't2' }))).toEqual({
      ...reducers.initialState,
      id: 't2',
    })
    expect(options.logger.error).toHaveBeenCalledTimes(1)
  })
})

it('a declaration without what has no default fails', () => {
  const missing = 'ReduxItemEpics missing required deleteItemPath'
  // The explicit undefined overrides the path that `declare` sets, and `useDelete` is what makes
  // that path required.
  expect(() => declare({ useDelete: true, deleteItemPath: undefined })).toThrow(missing)
})
