/*
 * Runs a list against a mocked HTTP client and checks how several pages share its single slice.
 * `openApp` wraps the list, and its `show` stands for a page that can hide, come back, filter or
 * close while it records the rows and mode it was last given. Rows are named after their parent,
 * so items that reach the wrong page are noticed. Time is faked: a hand-over between parents
 * happens only when a test lets it pass.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { sendHttpRequest } from '~/platform/http-client'
import { NO_PAGE } from '~/platform/pages/page-presence'
import type { ReduxAction } from '~/state/action'
import { ViewMode } from '~/state/enums'
import { json, type Row, row, runList, urlOf } from './test-list'

// Vitest hoists this above the imports, so the list gets the mocked client too.
vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)

/** A list of which pages come and go; each writes down the last it saw. */
const openApp = (settings: Parameters<typeof runList>[0] = {}) => {
  const list = runList({
    useAutoFilter: true,
    isVisible: ({ name }, { filter }) => name.includes(filter),
    ...settings,
  })
  const show = (parentId?: string) => {
    // Each `show` makes a page object of its own. Pages are told apart by identity, so two calls
    // with the same parent are still two places.
    const isOnScreen$ = new BehaviorSubject(true)
    const place = { page: { ...NO_PAGE, isOnScreen$ }, parentId }
    const seen = { rows: [] as string[], mode: '' }
    const hold = () =>
      list.turns.hold({ ...place, start: { parentId } }, list as never).subscribe((slice) => {
        // Runs only while this page is the one served. Otherwise `seen` keeps its last rows, as a
        // page on screen would.
        const rows = list.options.listToArray(list.options, slice)
        Object.assign(seen, { mode: slice.mode, rows: rows.map(({ id }) => id) })
      })
    const use = (act: () => ReduxAction | false) => list.turns.use(place, list as never, act)
    const filter = (text: string) =>
      use(() => list.actions.applyFilter({ filter: text }, { parentId }))
    const holding = hold()
    return {
      seen,
      use,
      filter,
      hold,
      hide: () => isOnScreen$.next(false),
      comeBack: () => isOnScreen$.next(true),
      close: () => holding.unsubscribe(),
    }
  }
  /** How the list started and ended since the last call. */
  const life = () => {
    const names = list.names().filter((name) => /INIT|DESTROY/.test(name))
    // Empties the log in place, so the next call reports only what came after this one.
    list.dispatched.length = 0
    return names
  }
  return { ...list, show, life }
}

/**
 * Even zero milliseconds lets microtasks run, and a page that leaves settles the next turn in one.
 */
const pass = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)

beforeEach(() => {
  vi.useFakeTimers()
  http.mockReset().mockImplementation((config) => {
    const [, parentId = 'all'] = urlOf([config])?.match(/organizations\/(\w+)/) ?? []
    const rows: Row[] = [row(`${parentId}-a`), row(`${parentId}-b`)]
    return json({ list: config.method === 'POST' ? {} : rows, hasMore: false, total: 2 })
  })
})
afterEach(() => vi.useRealTimers())

it('runs for as long as somebody on screen shows it, without a gap between two pages', async () => {
  const { life, show } = openApp()
  const first = show('o1')
  const second = show('o1')
  first.hide()
  await pass()
  expect(life()).toEqual(['INIT_LIST'])
  expect(second.seen.rows).toEqual(['o1-a', 'o1-b'])
  // Closing and holding again happen before the queued microtask runs, so the list finds a holder
  // and is not destroyed in between.
  second.close()
  second.hold()
  await pass()
  expect(life()).toEqual([])
  second.hide()
  await pass()
  expect(life()).toEqual(['DESTROY_LIST'])
})

it('comes back with the items of its own record, and asks only what has changed', async () => {
  const { getSlice, life, show } = openApp()
  const first = show('o1')
  const second = show('o2')
  first.hide()
  await pass(33)
  expect(life()).toEqual(['INIT_LIST', 'DESTROY_LIST', 'INIT_LIST'])
  expect([first.seen.rows, second.seen.rows]).toEqual([
    ['o1-a', 'o1-b'],
    ['o2-a', 'o2-b'],
  ])

  http.mockClear()
  // Null marks an item as gone: the page must drop `o1-b` and keep `o1-a`, which this answer does
  // not mention.
  http.mockReturnValueOnce(json({ list: { 'o1-b': null }, hasMore: false, total: 1 }))
  first.comeBack()
  second.hide()
  // The new start is still waiting for its delay, so these are the rows from the last turn.
  expect(first.seen.rows).toEqual(['o1-a', 'o1-b'])
  await pass(33)
  // Only a sync goes out and no page is loaded, because the list started from what the first page
  // had kept.
  expect(http.mock.calls.map(urlOf)).toEqual([
    'B/organizations/o1/people/_sync-list?page=0&pageSize=20',
  ])
  expect([first.seen, getSlice().parentId]).toEqual([
    { mode: ViewMode.SUCCESS, rows: ['o1-a'] },
    'o1',
  ])
})

it('shows everybody on screen their own items, the newest first, and serves who acts on it', async () => {
  const { getSlice, show } = openApp()
  const below = show('o1')
  const [left, right] = [show('o2'), show('o3')]
  // The third page arrives during the delay before `o2` starts and cancels that start. The slice
  // is already destroyed by then, so `o3` can start at once.
  expect([left.seen.rows, right.seen.rows]).toEqual([[], ['o3-a', 'o3-b']])
  await pass(33)
  expect(left.seen.rows).toEqual(['o2-a', 'o2-b'])
  // By now everybody has seen items, so nobody waits and the turns stop with `o2`, however long it
  // lasts.
  await pass(10_000)
  expect(getSlice().parentId).toBe('o2')

  right.filter('b')
  await pass(33)
  expect([right.seen.rows, left.seen.rows]).toEqual([['o3-b'], ['o2-a', 'o2-b']])
  // An act that has nothing to send must not cost the served page its turn.
  left.use(() => false)
  expect(getSlice().parentId).toBe('o3')
  left.close()
  right.close()
  await pass(33)
  expect([getSlice().parentId, below.seen.rows]).toEqual(['o1', ['o1-a', 'o1-b']])
})

it.each(['o1', undefined])(
  'keeps the search of each page to itself (parent %s)',
  async (parentId) => {
    const { show } = openApp(parentId ? {} : { hasParentId: false, listPath: 'people' })
    const first = show(parentId)
    first.filter('-b')
    expect(first.seen.rows).toEqual([`${parentId ?? 'all'}-b`])
    const dialog = show(parentId)
    // The second page starts with its own empty filter on the same items, while the first does not
    // see that change.
    expect(dialog.seen.rows).toHaveLength(2)
    expect(first.seen.rows).toHaveLength(1)
    dialog.filter('-a')
    dialog.close()
    await pass()
    // The first page gets its own "-b" back when the dialog closes, not the "-a" last set on the
    // shared slice.
    expect(first.seen.rows).toEqual([`${parentId ?? 'all'}-b`])
  },
)
