/*
 * Runs a whole list against a mocked HTTP client and fake timers, and checks which pages it asks
 * for, how it tries again and how it deletes. Each test starts a list for one parent, which loads
 * its first page at once, then dispatches actions and reads the requests and the slice. The
 * answers come synchronously unless a retry has to wait, so most tests need no timers.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { sendHttpRequest } from '~/platform/http-client'
import { ViewMode } from '~/state/enums'
import { failure, json, row, runList, urlOf } from '~/state/lists/test-list'

vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)
const PEOPLE = 'B/organizations/o1/people'
const at = { parentId: 'o1' }
const pageOf = (id: string, hasMore = true) => json({ list: [row(id)], hasMore, total: 45 })

/**
 * The query string of every request so far, in order; entry 0 is the first page that start has
 * already loaded.
 */
const asked = () => http.mock.calls.map((call) => urlOf(call)?.split('?')[1])

const start = (settings?: Parameters<typeof runList>[0]) => {
  const list = runList({ useAutoFilter: true, ...settings })
  list.dispatch(list.actions.initList({ parentId: 'o1' }))
  return {
    ...list,
    filter: (filter: string) => list.dispatch(list.actions.applyFilter({ filter }, at)),
    loadPage: () => list.dispatch(list.actions.loadPage({}, at)),
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  http.mockReset().mockImplementation(() => pageOf('a'))
})
afterEach(() => vi.useRealTimers())

describe('the pages of a list', () => {
  it('load one by itself, then one whenever it is asked for', () => {
    const { getSlice, loadPage } = start()
    expect(http.mock.calls.map(urlOf)).toEqual([`${PEOPLE}?page=0&pageSize=20`])
    expect(getSlice()).toMatchObject({ mode: ViewMode.SUCCESS, currentPage: 1, total: 45 })
    loadPage()
    expect(asked()[1]).toBe('page=1&pageSize=20')
  })

  it('are those of the filter while there is one, and go on where they were without it', () => {
    const { filter, loadPage } = start()
    filter('a b')
    filter('a b')
    // The same filter twice gives one request, since equal filter data is dropped. Taking the
    // filter off sends nothing either, because page 0 was read before, and the next page is then
    // page 1.
    expect(asked().slice(1)).toEqual(['page=0&pageSize=20&filter=a%20b'])
    filter('')
    expect(http).toHaveBeenCalledTimes(2)
    loadPage()
    expect(asked()[2]).toBe('page=1&pageSize=20')
  })

  it('come in order when more are asked for while the first of a new filter loads', () => {
    const { filter, loadPage } = start()
    filter('a')
    loadPage()
    // Page 0 of the new filter fails with 404 and is not repeated. The first loadPage asks for
    // page 0 again, gets 503 and repeats it after a wait. Only then does the second loadPage get
    // page 1, which makes 0, 0, 0, 1.
    http.mockImplementationOnce(() => failure(404)).mockImplementationOnce(() => failure(503))
    filter('ab')
    loadPage()
    loadPage()
    vi.advanceTimersByTime(5000)
    expect(asked().slice(3)).toEqual(
      [0, 0, 0, 1].map((page) => `page=${page}&pageSize=20&filter=ab`),
    )
  })

  it('are not asked for when the list is full, but every request for one is answered', () => {
    http.mockImplementation(() => pageOf('a', false))
    const { filter, getSlice, loadPage } = start()
    filter('a')
    // The unfiltered list has no more, so the filter needs no request of its own. A loadPage still
    // sends one, because without an answer isLoadingPage would stay true.
    expect(http).toHaveBeenCalledTimes(1)
    loadPage()
    expect(http).toHaveBeenCalledTimes(2)
    expect(getSlice().isLoadingPage).toBe(false)
  })

  it('belong to a parent: its id stays one segment of the path, and without one none load', () => {
    const list = runList()
    list.dispatch(list.actions.initList())
    expect(http).not.toHaveBeenCalled()
    list.dispatch(list.actions.destroyList({}, { parentId: undefined }))
    list.dispatch(list.actions.initList({ parentId: '../x' }))
    expect(urlOf(http.mock.lastCall ?? [])).toContain('B/organizations/..%2Fx/people?')
  })

  it('go on loading when another parent of the same list is left late', () => {
    const { actions, dispatch, loadPage } = start()
    // An end for o0 must not stop the list of o1, which still loads its second page. The end for
    // o1 does stop it, so the count stays at two.
    dispatch(actions.destroyList({}, { parentId: 'o0' }))
    loadPage()
    expect(http).toHaveBeenCalledTimes(2)
    dispatch(actions.destroyList({}, at))
    loadPage()
    expect(http).toHaveBeenCalledTimes(2)
  })

  it('are tried again for 75 seconds while the server fails', () => {
    // Five failures are followed by waits of 75 seconds in all. The sixth request goes out on the
    // last millisecond and succeeds.
    for (const status of [0, 500, 501, 503, 599]) http.mockImplementationOnce(() => failure(status))
    const { getSlice } = start()
    vi.advanceTimersByTime(74_999)
    expect(getSlice().mode).toBe(ViewMode.LOADING)
    vi.advanceTimersByTime(1)
    expect(getSlice().mode).toBe(ViewMode.SUCCESS)
  })

  it('do not wait for that time when the device has a network again', () => {
    http.mockImplementationOnce(() => failure(0))
    const { getSlice } = start()
    // The first event cuts the wait short. The second finds nothing waiting, and the timer of the
    // old wait sends no request either, so two remain.
    window.dispatchEvent(new Event('online'))
    expect(getSlice().mode).toBe(ViewMode.SUCCESS)
    window.dispatchEvent(new Event('online'))
    vi.advanceTimersByTime(10_000)
    expect(http).toHaveBeenCalledTimes(2)
  })

  it.each([
    [0, ViewMode.ENONET],
    [503, ViewMode.EOTHER],
    [429, ViewMode.EOTHER],
  ])('go on when the server answers after a long outage with %i', (status, mode) => {
    const online$ = new Subject<null>()
    http.mockImplementation(() => failure(status))
    const { getSlice } = start({ isOnline$: () => online$ })
    // After 75 seconds the tries are used up and the error shows. The mock is reset then, so the
    // count at the end covers only what the two signals cause: one request, as the second signal
    // finds a list that has recovered.
    vi.advanceTimersByTime(75_000)
    expect(getSlice().mode).toBe(mode)
    http.mockReset().mockImplementation(() => pageOf('a'))
    online$.next(null)
    online$.next(null)
    expect(getSlice()).toMatchObject({ mode: ViewMode.SUCCESS, list: { a: { name: 'a' } } })
    expect(http).toHaveBeenCalledOnce()
  })

  it('are not asked for again when the server has refused them', () => {
    const online$ = new Subject<null>()
    http.mockImplementation(() => failure(404))
    start({ isOnline$: () => online$ })
    online$.next(null)
    expect(http).toHaveBeenCalledOnce()
  })

  it.each([
    ['the server refuses it', failure(404), 'token'],
    ['a proxy answers in its place', json(null), 'token'],
    ['there is no token', pageOf('a'), ''],
  ])('end in an error at once when %s, and can be tried again', (_name, answer, firstToken) => {
    http.mockReturnValueOnce(answer)
    // Only the first call gets the token of the case; later ones get a good one, so that the
    // loadPage below can succeed.
    const getToken = vi.fn(() => 'token').mockReturnValueOnce(firstToken)
    const { getSlice, loadPage } = start({ getToken })
    expect(getSlice()).toMatchObject({ mode: ViewMode.EOTHER, isLoadingPage: false })
    loadPage()
    expect(getSlice()).toMatchObject({ mode: ViewMode.SUCCESS, err: null })
  })
})

describe('deleting an item', () => {
  it('sends one request at a time for the same item', () => {
    const { actions, dispatch, dispatched, getSlice, names } = start({ useDelete: true })
    const remove = () => dispatch(actions.deleteItem({ id: 'a', label: 'Ann' }, at))
    http.mockClear().mockImplementation(() => failure(401))
    remove()
    expect(http.mock.lastCall?.[0]).toMatchObject({ method: 'DELETE', url: 'B/people/a' })
    expect(dispatched.at(-1)?.payload).toMatchObject({
      id: 'a',
      label: 'Ann',
      err: { status: 401 },
    })
    expect(getSlice().list.a?.isDeleting).toBe(false)
    // The first removal of the pair meets an outage and is repeated, while the second is dropped
    // because the first is still under way. With the refused one before, that makes three requests
    // and a single success.
    http.mockImplementationOnce(() => failure(0)).mockImplementation(() => json(null))
    remove()
    remove()
    vi.advanceTimersByTime(5000)
    expect(http).toHaveBeenCalledTimes(3)
    expect(getSlice().list).toEqual({})
    expect(names().filter((name) => name === 'DELETE_ITEM_SUCCESS')).toHaveLength(1)
    // Who left may join and leave again.
    dispatch(actions.loadSuccess({ list: { a: row('a') } }, at))
    remove()
    expect(getSlice().list).toEqual({})
  })
})
