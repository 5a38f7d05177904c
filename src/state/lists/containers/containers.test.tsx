/*
 * Tests the list containers from the outside: each list test mounts a React tree over a test
 * store, then checks the props that its view receives and the actions that the store records. One
 * helper builds that tree and hands back the means to render, hide, wait and unmount. Server
 * answers come from a mocked request function and time from a fake clock, so both are set before a
 * list asks for anything. Reading the action log also empties it, so the order of the reads
 * matters. The last group checks the options of the filter dialog without rendering.
 */
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { BehaviorSubject, delay, NEVER, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { outageEnd$ } from '~/core-utilities/api-answers'
import { sendHttpRequest } from '~/platform/http-client'
import { NO_PAGE, PresenceContext } from '~/platform/pages/page-presence'
import { StoreProvider } from '~/state/components/fuse'
import { ViewMode } from '~/state/enums'
import { json, type Row, row, runList } from '~/state/lists/test-list'
import { ReduxListFilterStreamedContainer, ReduxListStreamedContainer } from '.'
import {
  applyDefaultReduxListComponentOptions,
  type ReduxListComponentOptions,
} from './component-options'
import type { ListProps } from './create-redux-list'
import { FilterModalOptions } from './filter-modal-options'
import type { FilterProps } from './filtered-redux-list'
import { useRetryLoad } from './retry-context'

// Vitest hoists this call above the imports, so the list code that they load gets the mocked
// module too.
vi.mock('~/platform/http-client')

type ViewProps = ListProps<Row> &
  Pick<FilterProps, 'onFilterChange'> &
  ReturnType<typeof useRetryLoad> & { title: string }

/**
 * The answer comes 1 ms after the request and not within it, so a test can see the loading state
 * first. A later call replaces the answer for the requests that follow.
 */
const answerWith = (page: object) =>
  vi.mocked(sendHttpRequest).mockImplementation(() => json(page).pipe(delay(1)))

/** A screen with a filtered list; `supplied` is what its view was drawn with last. */
const mount = (
  settings?: Parameters<typeof runList>[0],
  viewDefaults?: { init: boolean },
  componentOptions: Partial<ReduxListComponentOptions<Row, Row, object>> = {},
) => {
  const list = runList({ useAutoFilter: true, ...settings })
  const options = applyDefaultReduxListComponentOptions(list.options, componentOptions)
  const supplied = { current: {} as ViewProps }
  const View = Object.assign(
    (props: ViewProps) => {
      // The hook has to run inside the view, because the list container puts the retry context
      // around it. Each draw stores a new object, so an unchanged `supplied.current` means that
      // nothing was drawn.
      supplied.current = { ...props, ...useRetryLoad() }
      return null
    },
    { defaultProps: viewDefaults },
  )
  const List = ReduxListStreamedContainer(View, list, options)
  // The filter container is the outer one: its handlers reach the view as props that the list
  // container passes on.
  const Screen = ReduxListFilterStreamedContainer(List, list, options)
  const root = createRoot(document.createElement('div'))
  const page = { ...NO_PAGE, isOnScreen$: new BehaviorSubject(true) }
  // Rendering into the same root gives the mounted containers new props instead of mounting them
  // again, which is how a test changes the parent. Without `init` the default of the view applies,
  // or else true.
  const render = (parentId: string, init?: boolean) =>
    act(() =>
      root.render(
        <PresenceContext value={page}>
          <StoreProvider store={list as never}>
            <Screen title="People" parentId={parentId} init={init} />
          </StoreProvider>
        </PresenceContext>,
      ),
    )
  // Takes the actions out of the log, so a call tells what came since the one before, and a bare
  // call discards it. The start of parent A reads "INIT_LIST A"; a `parentId` in the meta wins
  // over one in the payload.
  const seen = () =>
    list.dispatched.splice(0).map(({ type, payload, meta }) => {
      const { parentId } = { ...(payload as object), ...(meta as object) } as { parentId?: string }
      return `${type.split('/')[1]} ${parentId}`
    })
  const show = (isOnScreen: boolean) => act(async () => page.isOnScreen$.next(isOnScreen))
  const wait = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds))
  return { ...list, supplied, render, seen, show, wait, unmount: () => act(() => root.unmount()) }
}

beforeEach(() => {
  // React warns about updates under `act` where this flag is not set.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.useFakeTimers()
  answerWith({ list: [row('a')], hasMore: true, total: 45 })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

describe('a list on screen', () => {
  it('starts with its view, moves on with the last of several parents, and ends with its view', async () => {
    answerWith({ list: [], hasMore: false, total: 0 })
    const { render, seen, unmount, wait } = mount()
    const starts = () => seen().filter((text) => /INIT|DESTROY/.test(text))
    render('A')
    expect(starts()).toEqual(['INIT_LIST A'])
    render('A')
    // B gives way to C after 20 ms, before its list has started, so it leaves neither an INIT_LIST
    // nor a DESTROY_LIST. For D below, 33 ms are enough to start.
    render('B')
    wait(20)
    render('C')
    wait(100)
    expect(starts()).toEqual(['DESTROY_LIST A', 'INIT_LIST C'])
    render('D')
    wait(33)
    expect(starts()).toEqual(['DESTROY_LIST C', 'INIT_LIST D'])
    unmount()
    // Lets pending microtasks run, so that an end dispatched just after unmounting is counted too.
    await null
    expect(starts()).toEqual(['DESTROY_LIST D'])
  })

  it('waits until it may start', () => {
    const { supplied, render, seen, unmount } = mount({}, { init: false })
    render('A')
    // `onLoadMore` demands that `init` is true, so even a direct call loads nothing here.
    supplied.current.onLoadMore()
    expect(seen()).toEqual([])
    render('A', true)
    expect(seen()[0]).toBe('INIT_LIST A')
    unmount()
  })

  it('supplies its view at once and then twice a second, and answers it with fresh state', () => {
    const { actions, dispatch, supplied, render, seen, unmount, wait } = mount()
    render('A')
    expect(supplied.current).toMatchObject({
      title: 'People',
      mode: ViewMode.LOADING,
      hasMore: false,
    })
    wait(500)
    expect(supplied.current).toMatchObject({ mode: ViewMode.SUCCESS, hasMore: true, total: 45 })
    const rows = supplied.current.list
    expect(rows.map(({ id }) => id)).toEqual(['a'])
    seen()
    act(() => supplied.current.onLoadMore())
    expect(seen()[0]).toBe('LOAD_PAGE A')
    wait(1000)
    // A change of mode is not held back by the draw interval, so the error is expected without
    // another wait.
    act(() => {
      dispatch(actions.loadPageError({ err: {}, mode: ViewMode.EOTHER }, { parentId: 'A' }))
    })
    expect(supplied.current.mode).toBe(ViewMode.EOTHER)
    seen()
    // `onLoadMore` gives up on a slice with an error, but a retry does not check for one. With no
    // `trouble` in the slice it falls back to `loadPage`, hence the LOAD_PAGE below.
    act(() => supplied.current.onLoadMore())
    expect(seen()).toEqual([])
    act(() => supplied.current.onClickRetry?.())
    expect(seen()[0]).toBe('LOAD_PAGE A')
    unmount()
    seen()
    supplied.current.onRetryLoad()
    expect(seen()).toEqual([])
  })

  it('groups its rows anew when a day begins', () => {
    // Months count from 0, so this is 31 March, a minute before midnight. After 500 ms and another
    // 90 s it is half past midnight's first minute on 1 April, and the new day alone makes the
    // container call `listTransform` again.
    vi.setSystemTime(new Date(2027, 2, 31, 23, 59))
    const listTransform = (rows: Row[]) =>
      rows.map((one) => ({ ...one, day: new Date().getDate() }))
    const { supplied, render, unmount, wait } = mount({}, undefined, { listTransform } as never)
    const days = () => supplied.current.list.map((one) => (one as unknown as { day: number }).day)
    render('A')
    wait(500)
    expect(days()).toEqual([31])
    wait(90_000)
    expect(days()).toEqual([1])
    unmount()
  })

  it('says that there is no network before the server has failed to answer', () => {
    vi.mocked(sendHttpRequest).mockReturnValue(NEVER)
    const { supplied, render, unmount, wait } = mount()
    render('A')
    act(() => void window.dispatchEvent(new Event('offline')))
    expect(supplied.current.mode).toBe(ViewMode.LOADING)
    // While a list without rows is loading, `tellOffline` first passes the view on as it is and
    // changes its mode to ENONET after 500 ms.
    wait(500)
    expect(supplied.current.mode).toBe(ViewMode.ENONET)
    // The window outlives the mount, so the network is announced again before the test ends.
    act(() => void window.dispatchEvent(new Event('online')))
    unmount()
  })

  it.each([
    ['a network', () => window.dispatchEvent(new Event('online'))],
    ['the end of an outage', () => outageEnd$.next()],
    ['"Retry"', ({ onClickRetry }: ViewProps) => onClickRetry?.()],
  ])(
    'tells the first failure while the tries go on, and goes on at once with %s',
    (_what, recover) => {
      vi.mocked(sendHttpRequest).mockReturnValue(throwError(() => ({ status: 503 })))
      const { supplied, render, unmount, wait } = mount()
      render('A')
      wait(100)
      expect(supplied.current).toMatchObject({ mode: ViewMode.EOTHER, list: [] })
      // The good answer has to be in place before `recover` runs, since that asks again at once
      // and would otherwise meet the 503.
      answerWith({ list: [row('a')], hasMore: false, total: 1 })
      act(() => void recover(supplied.current))
      wait(500)
      expect(supplied.current).toMatchObject({ mode: ViewMode.SUCCESS, total: 1 })
      unmount()
    },
  )

  it('sleeps while its page is hidden, and comes back as it was left', async () => {
    const { supplied, render, seen, show, unmount, wait } = mount()
    render('A')
    wait(500)
    const left = supplied.current
    seen()
    await show(false)
    expect(seen()).toEqual(['DESTROY_LIST A'])
    wait(1000)
    // Two draw intervals have passed, and the very same props object shows that the hidden view
    // was not drawn.
    expect(supplied.current).toBe(left)
    await show(true)
    expect(seen().slice(0, 2)).toEqual(['INIT_LIST A', 'HYDRATE_LIST A'])
    expect(supplied.current).toMatchObject({ mode: ViewMode.SUCCESS, list: left.list })
    unmount()
  })

  it('shows the items of its own parent alone where others start and end the list', () => {
    const { actions, dispatch, supplied, render, unmount, wait } = mount({}, undefined, {
      autoInit: false,
    })
    render('A')
    const start = (parentId: string) => {
      act(() => void dispatch(actions.initList({ parentId })))
      wait(500)
      return supplied.current.list.length
    }
    // B's state is filtered out, so the view keeps its empty start: 0. A's own row makes it 1, and
    // when B starts again its state is dropped once more, so A's row stays: 1.
    expect([start('B'), start('A'), start('B')]).toEqual([0, 1, 1])
    unmount()
  })

  it('says that there is nothing only after it has loaded', () => {
    answerWith({ list: [], hasMore: false, total: 0 })
    const { supplied, render, unmount, wait } = mount()
    render('A')
    expect(supplied.current.mode).toBe(ViewMode.LOADING)
    wait(500)
    expect(supplied.current.mode).toBe(ViewMode.NO_DATA)
    unmount()
  })

  it('blames no filter once the last row has gone', () => {
    answerWith({ list: [row('a')], hasMore: false, total: 1 })
    const { actions, dispatch, supplied, render, unmount, wait } = mount()
    render('A')
    wait(500)
    act(() => void dispatch(actions.deleteItemSuccess({ id: 'a' }, { parentId: 'A' })))
    // The loss of a row may wait for the next draw, unlike a change of mode in the slice. With no
    // items left and no filter set, `hasHiddenRows` is false.
    wait(500)
    expect(supplied.current).toMatchObject({ mode: ViewMode.NO_DATA, hasHiddenRows: false })
    unmount()
  })

  it('does not say so of a search while the server is still being asked', () => {
    const { supplied, render, unmount, wait } = mount({ isVisible: () => false })
    render('A')
    wait(500)
    answerWith({ list: [], hasMore: false, total: 0 })
    act(() => supplied.current.onFilterChange('x'))
    expect(supplied.current).toMatchObject({ mode: ViewMode.LOADING, list: [] })
    // Just the 1 ms of the answer: the end of loading is drawn at once. Until then an empty list
    // counts as LOADING.
    wait(1)
    expect(supplied.current.mode).toBe(ViewMode.NO_DATA)
    unmount()
  })

  it('is filtered by new texts only', () => {
    const { supplied, render, seen, unmount, wait } = mount()
    render('A')
    wait(500)
    seen()
    act(() => supplied.current.onFilterChange('a'))
    // The second text equals the filter data already in the state, so `replace` dispatches
    // nothing.
    act(() => supplied.current.onFilterChange('a'))
    expect(seen().filter((text) => text.startsWith('AUTO'))).toEqual(['AUTO_FILTER A'])
    unmount()
  })
})

describe('the filter dialog of a list', () => {
  const filterOptions = { status: { open: true } }

  it('is needed by a list with filter options, unless its screen leaves them out', () => {
    const { options } = runList({ useFilterOptions: true, defaultFilterOptions: filterOptions })
    expect(() => applyDefaultReduxListComponentOptions(options)).toThrow(
      'ReduxListComponentOptions missing required filterModalOptions',
    )
    // With `searchOnly` set, the filter container supplies null as its dialog options.
    const chosen = { excludeFilterModalOptions: true }
    expect(applyDefaultReduxListComponentOptions(options, chosen).searchOnly).toBe(true)
  })

  it('opens with the current options and copies of the defaults', () => {
    const dialog = new FilterModalOptions({ filterTemplate: '<p></p>', filterOptions })
    const current = { status: { open: false } }
    const { controller, isDefaultFilterOptions, locals } = dialog.getOptions(current)
    expect(controller).toBe('FilterDialogController')
    expect(locals.filterOptions).toBe(current)
    expect(locals.defaultFilterOptions).toEqual(filterOptions)
    expect(locals.defaultFilterOptions).not.toBe(filterOptions)
    // The check works apart from its dialog because it is an arrow function that compares by value
    // with the cloned defaults: `open: false` differs from them, `open: true` does not.
    expect([current, { status: { open: true } }].map(isDefaultFilterOptions)).toEqual([false, true])
  })
})
