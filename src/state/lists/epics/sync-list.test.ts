/*
 * Checks how a list keeps up with the server: when a signal leads to a sync, what that sync sends,
 * and what its answer does to the items held. The lists run against a mocked HTTP client, with a
 * subject in place of the change channel and fake timers for the waits. Three groups cover signals
 * on a running list, the moment at which the channel first answers, and lists brought back from
 * the device.
 */
import { delay, NEVER, Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ownChange$ } from '~/core-utilities/own-changes'
import { sendHttpRequest } from '~/platform/http-client'
import { answerPiece$ } from '~/platform/http-progress'
import { ViewMode } from '~/state/enums'
import { failure, json, notifyOf, type Row, row, runList, urlOf } from '~/state/lists/test-list'

vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)
const SYNC = 'B/organizations/o1/people/_sync-list'
const at = { parentId: 'o1' }

const isSync = (call: unknown[]) => urlOf(call)?.includes('_sync-list')
const syncs = () => http.mock.calls.filter(isSync)
/**
 * The versions a sync has sent, keyed by item id.
 */
const bodyOf = ([config]: unknown[]) => JSON.parse((config as { body: string }).body).list

/** A list that holds as many items as given, with the signals of its change channel. */
const start = (size: number, settings?: Parameters<typeof runList>[0]) => {
  const change$ = new Subject<null>()
  const rows = Array.from({ length: size }, (_, index) => row(`i${index}`))
  http.mockImplementation(() => json({ list: rows, hasMore: true, total: size }))
  const list = runList({ syncNotifier: notifyOf(change$), useAutoFilter: true, ...settings })
  list.dispatch(list.actions.initList({ parentId: 'o1' }))
  // Set only after initList, whose first page has by then taken the rows. Every later request gets
  // a sync answer without changes unless a test sets another.
  http.mockImplementation(() => json({ list: {}, hasMore: false, total: size }))
  return { ...list, change: () => change$.next(null) }
}

beforeEach(() => {
  vi.useFakeTimers()
  http.mockReset()
})
afterEach(() => vi.useRealTimers())

describe('a list whose server side changes', () => {
  it('asks what changed of the items it holds', () => {
    const { change, getSlice } = start(2)
    // Signals in the first five seconds are held back. Most tests let that time pass first, so
    // that their change leads to a sync at once.
    vi.advanceTimersByTime(5000)
    // In a sync answer null removes an item and a row replaces it, while items that are not named
    // stay as they are.
    http.mockReturnValue(
      json({ list: { i0: null, i1: row('i1', 'new') }, hasMore: true, total: 1 }),
    )
    change()
    expect(urlOf(syncs()[0] ?? [])).toBe(`${SYNC}?page=0&pageSize=20`)
    expect(bodyOf(syncs()[0] ?? [])).toEqual({ i0: 'i0-v1', i1: 'i1-v1' })
    expect(getSlice()).toMatchObject({ total: 1, list: { i1: { name: 'new' } } })
    expect(getSlice().list).not.toHaveProperty('i0')
  })

  it('does so at the first and the last of many signals, and not in the first five seconds', () => {
    const { change } = start(2)
    change()
    vi.advanceTimersByTime(4999)
    expect(syncs()).toHaveLength(0)
    vi.advanceTimersByTime(5001)
    expect(syncs()).toHaveLength(1)
    // Ten signals come 300 ms apart. The first is answered at once, the others wait, and one sync
    // after the last covers them all, so the count goes from 1 to 2 to 3.
    for (let count = 0; count < 10; count += 1) {
      change()
      vi.advanceTimersByTime(300)
    }
    expect(syncs()).toHaveLength(2)
    vi.advanceTimersByTime(10_000)
    expect(syncs()).toHaveLength(3)
  })

  it('asks again what a server has forgotten that answers others', () => {
    const { change, getSlice } = start(2)
    vi.advanceTimersByTime(5000)
    // The mock counts a call before it answers it. The first sync thus finds one and hangs, and
    // its repetition finds two and gets the row, while the status request shows that the server is
    // alive.
    http.mockImplementation(({ url }) => {
      if (url.endsWith('/server-status')) return json({})
      return syncs().length > 1
        ? json({ list: { i1: row('i1', 'new') }, hasMore: false, total: 2 })
        : NEVER
    })
    change()
    vi.advanceTimersByTime(12_000)
    expect(getSlice().list.i1?.name).toBe('new')
    expect(syncs()).toHaveLength(2)
  })

  // The first sync leaves hasMore false with one page read. After the failure loadPage therefore
  // reads page 0 again, as 1 - 1 = 0, instead of going on to page 1, and a sync follows within
  // five seconds.
  it('reads its last page again after a failure, and then what it may have missed', () => {
    const { actions, change, dispatch, getSlice } = start(2)
    change()
    vi.advanceTimersByTime(10_000)
    http.mockImplementation(() => failure(404))
    change()
    expect(getSlice()).toMatchObject({ mode: ViewMode.EOTHER, hasMore: false, currentPage: 1 })
    http.mockReset().mockImplementation(() => json({ list: [], hasMore: false, total: 2 }))
    dispatch(actions.loadPage({}, at))
    expect(getSlice()).toMatchObject({ mode: ViewMode.SUCCESS, currentPage: 1 })
    vi.advanceTimersByTime(5000)
    expect(http.mock.calls.map(urlOf)).toEqual([
      'B/organizations/o1/people?page=0&pageSize=20',
      `${SYNC}?page=0&pageSize=20`,
    ])
  })

  it('gives a sync up for a new filter, and syncs again when that has settled', () => {
    const { actions, change, dispatch } = start(2)
    vi.advanceTimersByTime(5000)
    // A subject as the answer shows by its observed flag whether the sync still waits for it; the
    // new filter has to end that subscription.
    const answer$ = new Subject<never>()
    http.mockReturnValueOnce(answer$)
    change()
    expect(answer$.observed).toBe(true)
    dispatch(actions.applyFilter({ filter: 'i' }, at))
    expect(answer$.observed).toBe(false)
    vi.advanceTimersByTime(5000)
    expect(urlOf(syncs()[1] ?? [])).toBe(`${SYNC}?page=0&pageSize=20&filter=i`)
  })

  it('syncs page after page when it is long, and drops what none of them has any more', () => {
    const { change, getSlice } = start(1200)
    vi.advanceTimersByTime(5000)
    http.mockReturnValue(json({ list: { i1: row('i1', 'new') }, hasMore: true, total: 1199 }))
    // The first page calls both i0 and i1 gone, but the later pages bring i1. Only i0, which no
    // page has, may be dropped at the end.
    http.mockReturnValueOnce(json({ list: { i0: null, i1: null }, hasMore: true, total: 1199 }))
    change()
    expect(syncs().map((call) => urlOf(call)?.split('?')[1])).toEqual([
      'page=0&pageSize=500',
      'page=1&pageSize=500',
      'page=2&pageSize=200',
    ])
    expect(syncs().map((call) => Object.keys(bodyOf(call)).length)).toEqual([500, 500, 200])
    expect(getSlice().list.i1?.name).toBe('new')
    expect(getSlice().list).not.toHaveProperty('i0')
  })

  it('shows what one page brings while the next is still on its way', () => {
    const { change, getSlice } = start(1200)
    vi.advanceTimersByTime(5000)
    // The second page never answers, so the joined result never comes. The new name can only have
    // been shown by the first page on its own.
    http.mockReturnValue(NEVER)
    http.mockReturnValueOnce(json({ list: { i1: row('i1', 'new') }, hasMore: true, total: 1200 }))
    change()
    expect(syncs()).toHaveLength(2)
    expect(getSlice().list.i1?.name).toBe('new')
  })

  it('loads its first page when it holds nothing of which the server knows a version', () => {
    const empty = start(0)
    vi.advanceTimersByTime(5000)
    // This item comes without a version, so even after it is loaded there is nothing to sync with.
    // The first load and both changes each ask for page 0, which makes three equal requests.
    http.mockReturnValue(json({ list: [{ id: 'a' }], hasMore: false, total: 1 }))
    empty.change()
    vi.advanceTimersByTime(5000)
    empty.change()
    expect(http.mock.calls.map(urlOf)).toEqual(
      Array(3).fill('B/organizations/o1/people?page=0&pageSize=20'),
    )
  })

  it("does so at once after a change of one's own, also of another kind", () => {
    start(2, { listPath: (parentId) => `crews/${parentId}` })
    // Nothing has moved the clock since the start, so a change of one's own does not wait for the
    // first five seconds to end.
    ownChange$.next()
    expect(syncs().filter((call) => urlOf(call)?.includes('crews'))).toHaveLength(1)
  })

  it('asks once more for what a filter may have hidden of it, as soon as that is gone', () => {
    const { actions, dispatch } = start(2)
    dispatch(actions.applyFilter({ filter: 'i' }, at))
    vi.advanceTimersByTime(5000)
    ownChange$.next()
    // Counted after the sync under the filter. Taking the filter off adds exactly one sync without
    // it, and setting it again adds none, since nothing is owed any more.
    const before = syncs().length
    dispatch(actions.applyFilter({ filter: '' }, at))
    vi.advanceTimersByTime(0)
    expect(syncs().slice(before).map(urlOf)).toEqual([`${SYNC}?page=0&pageSize=20`])
    dispatch(actions.applyFilter({ filter: 'i' }, at))
    vi.advanceTimersByTime(0)
    expect(syncs()).toHaveLength(before + 1)
  })

  it('shows each sync on a slow line, though more changes come meanwhile, and asks nothing twice', () => {
    const { change, getSlice } = start(2)
    vi.advanceTimersByTime(5000)
    // Each answer takes 14 seconds, and ten signals come in seconds 0 to 36. Two answers fit into
    // the first 40 seconds, so the name is then that of the second. One more sync after the third
    // covers the last signals, which makes four.
    http.mockImplementation(({ url }) => {
      if (url.endsWith('/server-status')) return json({})
      const name = `at ${syncs().length}`
      return json({ list: { i1: row('i1', name) }, hasMore: false, total: 2 }).pipe(delay(14_000))
    })
    for (let second = 0; second < 100; second += 1) {
      if (second < 40 && second % 4 === 0) change()
      if (second === 40) expect(getSlice().list.i1?.name).toBe('at 2')
      vi.advanceTimersByTime(1000)
      // Stands for a piece of the answer arriving each second, so that a slow answer is not taken
      // for a lost one and asked for again.
      answerPiece$.next()
    }
    expect(syncs()).toHaveLength(4)
  })

  it.each(['its next change', 'the answer of the server'])(
    'says when there is no network, and recovers with %s',
    (signal) => {
      const online$ = new Subject<null>()
      const { change, getSlice } = start(2, { isOnline$: () => online$ })
      vi.advanceTimersByTime(5000)
      http.mockImplementation(() => failure(0))
      change()
      vi.advanceTimersByTime(75_000)
      // The first request and five repetitions fill the 75 seconds before the list reports the
      // missing network.
      expect(syncs()).toHaveLength(6)
      expect(getSlice().mode).toBe(ViewMode.ENONET)
      http.mockImplementation(() => json({ list: {}, hasMore: false, total: 2 }))
      if (signal === 'its next change') change()
      else online$.next(null)
      expect(getSlice()).toMatchObject({ mode: ViewMode.SUCCESS, err: null })
    },
  )
})

describe('the watch of a list', () => {
  const [page, sync] = [
    'B/organizations/o1/people?page=0&pageSize=20',
    `${SYNC}?page=0&pageSize=20`,
  ]
  // Has a requestId but neither an id nor a version, like an item that the server has not seen
  // yet.
  const unsent = { requestId: 'r1', name: 'r1' } as unknown as Row

  /** A list that was left with these items, or never read. Each answer takes a second. */
  const begin = (items?: Record<string, Row>) => {
    // Syncs are POST requests and get a map, pages get an array. The delay of one second leaves
    // room for the channel to answer while a page is loading.
    http.mockImplementation(({ method }) => {
      const list = method === 'POST' ? {} : [row('i0')]
      return json({ list, hasMore: false, total: 1 }).pipe(delay(1000))
    })
    // The list hands its onBegin to the notifier. Keeping it here lets a test decide when the
    // channel is ready.
    let answer = () => {}
    const { actions, dispatch, reducers } = runList({
      syncNotifier: (_id, _store, _dependencies, onBegin) => {
        answer = onBegin
        return NEVER
      },
    })
    // With hasMore false and a kept slice, paging asks for nothing by itself, so any request comes
    // from the watch. Without items no slice is handed over, and the first page loads as usual.
    const kept = { ...reducers.initialState, ...at, init: true, hasMore: false, list: items ?? {} }
    dispatch(actions.initList({ ...at, ...(items && { kept }) }))
    return {
      beginAgain: () => dispatch(actions.initList(at)),
      // The wait is the time before the channel answers. At 500 ms the first page is still on its
      // way and no sync is needed; at 5000 ms it is there and gets synced. The minute afterwards
      // would bring any surplus request to light.
      answerAfter: (wait: number) => {
        vi.advanceTimersByTime(wait)
        answer()
        vi.advanceTimersByTime(60_000)
        return http.mock.calls.map(urlOf)
      },
    }
  }

  it.each([
    ['syncs what is held', { i0: row('i0') }, 0, [sync]],
    ['does so however late the channel answers', { i0: row('i0') }, 600_000, [sync]],
    ['asks for the first page where all items are unsent', { r1: unsent }, 0, [page]],
    ['asks for nothing more while the first page loads', undefined, 500, [page]],
    ['syncs what was loaded before the channel answered', undefined, 5000, [page, sync]],
  ])('%s', (_name, items, wait, urls) => {
    const { answerAfter, beginAgain } = begin(items)
    expect(answerAfter(wait)).toEqual(urls)
    http.mockClear()
    // The second start finds items with versions in the store in every case, also where only
    // unsent ones were held before, so one sync is enough.
    beginAgain()
    expect(answerAfter(0)).toEqual([sync])
  })
})

describe('a list that the device keeps', () => {
  const cacheFor = (text: string | null) => {
    const store = { getItem: vi.fn(async () => text), setItem: vi.fn(async () => {}) }
    return { store, cacheOptions: { localForage: store, getKey: (id: string) => `people-${id}` } }
  }

  it('shows at once, without its filter and what died with the last run, and is synced', async () => {
    const { actions, reducers } = runList({ useAutoFilter: true, isVisible: () => false })
    const steps = [
      actions.initList({ parentId: 'o1' }),
      actions.loadSuccess({ list: { i0: row('i0') } }, at),
      actions.applyFilter({ filter: 'x' }, at),
      actions.loadPage({}, at),
      actions.deleteItem({ id: 'i0' }, at),
    ]
    // Running the reducer alone builds a slice that was left in the middle of its work: filtered,
    // loading a page, deleting i0 and with an error. No request goes out for it.
    const kept = { ...steps.reduce(reducers.reducer, reducers.initialState), err: {} }
    const { store, cacheOptions } = cacheFor(JSON.stringify(kept))
    const { change, getSlice, ...list } = start(0, { cacheOptions })
    // The storage answers with promises, which the asynchronous form of the timer call lets settle
    // even with no time passing.
    await vi.advanceTimersByTimeAsync(0)
    expect(store.getItem).toHaveBeenCalledTimes(1)
    expect(getSlice()).toMatchObject({
      isFiltered: false,
      filter: '',
      isLoadingPage: false,
      err: null,
      mode: ViewMode.SUCCESS,
      list: { i0: { isDeleting: false, isVisible: true } },
    })
    // The kept items spare the first page, so the only request is a sync. No page success was
    // among the steps above, so the page counter is still 0 and loadPage asks for page 0.
    expect(http.mock.calls.map(isSync)).toEqual([true])
    list.dispatch(list.actions.loadPage({}, at))
    expect(urlOf(http.mock.lastCall ?? [])).toBe('B/organizations/o1/people?page=0&pageSize=20')
  })

  it.each([
    ['{ not json', 1],
    ['{ "some": "record" }', 0],
  ])('loads from the server instead of from %s, and is written at once', async (text, errors) => {
    const { store, cacheOptions } = cacheFor(text)
    http.mockImplementation(() => json({ list: [row('a')], hasMore: false, total: 1 }))
    const list = runList({ cacheOptions })
    list.dispatch(list.actions.initList({ parentId: 'o1' }))
    await vi.advanceTimersByTimeAsync(0)
    // Text that cannot be parsed is logged as an error. Valid JSON without a list in it is passed
    // over in silence.
    expect(list.options.logger.error).toHaveBeenCalledTimes(errors)
    // A single write holds the finished slice, although the answer brings both its items and the
    // success of its page.
    expect(store.setItem.mock.calls).toEqual([['people-o1', JSON.stringify(list.getSlice())]])
  })
})
