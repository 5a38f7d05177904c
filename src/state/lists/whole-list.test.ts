/*
 * Checks that a whole list is kept on the device only once complete, and is loaded again when the
 * server counts fewer rows than the device holds. Each `open` builds a new list and store, while
 * `device` lives on between them as the storage of the app. The steps build on each other's kept
 * copy, so their order matters.
 */
import { delay } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { HttpRequestConfig } from '~/platform/http-client'
import { buildTestStore } from '~/state/epics/test-store'
import type { ReduxObservableListState } from './list-state'
import { json, notifyOf, type Row, row } from './test-list'
import { buildWholeList } from './whole-list'

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory needs this function by
 * then.
 */
const http = vi.hoisted(() => vi.fn())
vi.mock('~/platform/http-client', () => ({ sendHttpRequest: http }))

provideApiToken(() => 'token')

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

/** What the server has, two on a page. A sync does not tell what is gone. */
let stored: string[]
const answer = ({ url, method }: HttpRequestConfig) => {
  const total = stored.length
  if (method === 'POST') return json({ list: {}, hasMore: false, total })
  // The end of the page, counted from 0: page 1 ends at 4 and gives rows 2 and 3, and with five
  // stored there is more.
  const end = (Number(/page=(\d)/.exec(url)?.[1]) + 1) * 2
  const list = stored.slice(end - 2, end).map((id) => row(id))
  return json({ list, hasMore: end < total, total })
}

const device = new Map<string, string>()
const localForage = {
  getItem: async (key: string) => device.get(key) ?? null,
  setItem: async (key: string, text: string) => device.set(key, text),
}
const onDevice = () => Object.keys(JSON.parse(device.get('o') ?? '{"list":{}}').list).join()

/** Opens the list in a new run of the app, and gives what it asks for within so many ms. */
async function open(duration: number) {
  // Resetting drops the calls of the run before, so `asked` tells of this run alone. Each answer
  // takes 500 ms.
  http.mockReset().mockImplementation((request) => answer(request).pipe(delay(500)))
  const { reduxList } = buildWholeList<Row>({
    prefix: '@@whole',
    getState: (state) => state as unknown as ReduxObservableListState<Row>,
    listPath: () => 'assets',
    syncNotifier: notifyOf(),
    logger: { error: vi.fn() } as never,
    cacheOptions: { localForage, getKey: (id) => id, throttle: 10_000 },
  })
  const { actions, epics, reducers } = reduxList
  const store = buildTestStore(reducers.reducer, epics.epics)
  store.dispatch(actions.initList({ parentId: 'o' }))
  await vi.advanceTimersByTimeAsync(duration)
  const asked = http.mock.calls.map(([{ method }]) => (method === 'POST' ? 'sync' : 'page'))
  const shown = Object.keys(store.getState().list).join()
  store.dispatch(actions.destroyList({}, { parentId: 'o' }))
  return { asked, shown }
}

it('is kept once it is whole, and read anew just once where a sync was not told what is gone', async () => {
  stored = ['a', 'b', 'c', 'd', 'e']
  // Time for two answers, at 500 and 1000 ms, but five rows need three pages, so nothing may be
  // kept yet.
  await open(1200)
  expect(onDevice()).toBe('')
  await open(1700)
  expect(onDevice()).toBe('a,b,c,d,e')
  // The kept copy is complete, so a sync is enough and no page is loaded.
  expect(await open(5000)).toEqual({ asked: ['sync'], shown: 'a,b,c,d,e' })

  stored = ['a', 'b', 'c']
  // The sync reports a total of 3 against five held rows, which sets off a fresh load of two
  // pages. The long wait shows that it does not repeat.
  expect(await open(60_000)).toEqual({ asked: ['sync', 'page', 'page'], shown: 'a,b,c' })
  expect(onDevice()).toBe('a,b,c')
})
