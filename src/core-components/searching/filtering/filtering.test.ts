/*
 * Tests the filter of a legacy screen from outside, through what it publishes on the scope and
 * what it leaves in `localStorage`. `open` starts a new injector, builds a filter with one list,
 * `rows`, and returns helpers that deliver results, load a page or read the stored options. The
 * clock is faked before each test, so that pauses and delayed writes pass at once; a test that
 * awaits `$timeout` goes back to the real one. The last test draws the infinite scroll element by
 * itself, with a stubbed `IntersectionObserver`.
 */
import type angular from 'angular'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { filtersModule } from '~/core-components/searching'
import { startLegacy } from '~/core-components/test-legacy'
import type { CurrentFilter, FilterConfig } from '.'

const CACHE = '$PersistentCacheFactory_CACHEBaseFilterMixinFactory'

type Screen = angular.IScope & {
  rows: unknown[] | null
  currentFilter: CurrentFilter<never>
  hasMore(name: string): boolean
  loadMore(name: string): void
  filterChanged(text: string): void
  onFilterOptionsUpdate(options: object): void
}

/**
 * Each value equals its index, so an expected list also shows which entries were rendered.
 */
const numbers = (count: number) => Array.from({ length: count }, (_, index) => index)

/** Each call is another run of the app on the same device. */
function open(config: FilterConfig = {}) {
  // The name of the state becomes the first part of the key that options are stored under.
  const { get, scope } = startLegacy([filtersModule], {
    $state: { current: { name: 'app.assets' } } as never,
  })
  const $timeout = get('$timeout')
  const screen = scope as Screen
  const build = () => {
    // The empty `filterOptions` avoid the warning about missing ones; a test's own config
    // overrides them.
    const filter = new (get('BaseFilterMixin'))(scope, { filterOptions: {}, ...config })
    filter.registerFilter('rows')
    return filter
  }
  const filter = build()
  return {
    build,
    filter,
    screen,
    show(count: number) {
      filter.updateFilter('rows', scope)(numbers(count))
      // Results are queued with `$applyAsync`, and this runs the queue at once.
      scope.$apply()
    },
    loadMore() {
      screen.loadMore('rows')
      // The page is added after 100 ms, so it is in place when this promise resolves.
      return $timeout(200)
    },
    /** What the device holds once the cache has written it. */
    stored() {
      vi.advanceTimersByTime(1000)
      return JSON.parse(localStorage.getItem(CACHE) ?? '{}')
    },
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  // Vitest runs a function returned from `beforeEach` as the clean-up after the test.
  return () => void vi.useRealTimers()
})

describe('a list in pages', () => {
  it('grows by a page each time, and shows the first again when it changes', async () => {
    // With the faked clock the awaited `$timeout` would never resolve, as nothing moves the time
    // on.
    vi.useRealTimers()
    const { filter, screen, show, loadMore } = open({ enablePagination: true })
    // Kept from before the first result, to prove at the end that the array was changed in place.
    const { rows } = screen
    show(45)
    const counts = [rows?.length]
    for (const _page of [2, 3]) {
      await loadMore()
      counts.push(rows?.length)
    }
    // The second page asks for 20 + 20 entries; the third for 20 + 40, cut to the 45 there are.
    expect(counts).toEqual([20, 40, 45])
    expect([screen.hasMore('rows'), filter.size('rows')]).toEqual([false, 45])
    show(44)
    // Rendering 45 entries used up the page buffer, so the next result starts again from one page
    // of 20.
    expect(rows).toEqual(numbers(20))
    expect(screen.rows).toBe(rows)
  })

  it('shows an entry that is asked for, however far down it stands', () => {
    const { filter, screen, show } = open({ enablePagination: true, pageSize: 2 })
    show(9)
    // Entries 0 and 1 use up the page of two; 7 is added beyond it and does not count towards it.
    filter.loadOne('rows', 7)
    screen.$apply()
    expect(screen.rows).toEqual([0, 1, 7])
  })
})

it('shows all of a list without pages, and drops what arrives after its end', () => {
  const { build, filter, screen, show } = open()
  show(45)
  expect(screen.rows).toHaveLength(45)
  const late = filter.updateFilter('rows', screen)
  // Only queued here; it runs at the `$apply` below, when its filter has already ended.
  late([1])
  filter.destroyFiltering()
  expect(screen.rows).toBeNull()
  // A second filter publishes a new `rows` on the same scope. The late result looks in the lists
  // of the first filter, which are cleared, so it cannot reach this one.
  build()
  screen.$apply()
  expect(screen.rows).toEqual([])
})

it('reports the text once after a pause, beginning with the initial one', () => {
  const { filter, screen } = open({ initialFilter: 'mast' })
  const texts: string[] = []
  filter.filterObservable.subscribe((text) => texts.push(text))
  vi.advanceTimersByTime(200)
  for (const text of ['a', 'ab']) screen.filterChanged(text)
  // One millisecond short of the pause of 200, so only the initial text, sent on subscribing, has
  // arrived.
  vi.advanceTimersByTime(199)
  expect(texts).toEqual(['mast'])
  vi.advanceTimersByTime(1)
  // Trimmed, this equals the last text, so it is not reported again.
  screen.filterChanged('ab ')
  vi.advanceTimersByTime(200)
  expect(texts).toEqual(['mast', 'ab'])
  // Its writer goes on behind the blank.
  expect(screen.currentFilter.filter).toBe('ab ')
})

describe('changed options', () => {
  const filterOptions = {
    status: { pending: true, complete: true },
    since: new Date(2024, 0, 1),
    showInProject: true,
  }
  const config = { cacheId: 'assets', filterOptions }
  const KEY = 'app.assets:assets:filterOptions'

  it('stay on the device until they are the defaults again', () => {
    const first = open(config)
    const changed = { ...filterOptions, status: { pending: false, complete: true } }
    first.screen.onFilterOptionsUpdate(changed)
    // The order was not changed, so it has no entry of its own.
    expect(Object.keys(first.stored())).toEqual([KEY])

    const second = open(config)
    expect(second.screen.currentFilter.filterOptions).toEqual(changed)
    // A clone, so the entry can only be removed by comparing contents, not identity.
    second.screen.onFilterOptionsUpdate(structuredClone(filterOptions))
    expect(second.stored()).toEqual({})
  })

  // In the first row the missing date comes from the defaults, while the missing flag stays
  // missing. In the second, the date is revived from its JSON text, and 7, which is no group,
  // gives way to the default group.
  it.each([
    [{ status: { pending: false } }, { status: { pending: false }, since: filterOptions.since }],
    [
      { since: '2024-05-01T00:00:00.000Z', status: 7 },
      { since: new Date('2024-05-01T00:00:00.000Z'), status: filterOptions.status },
    ],
  ])('stored as %j are completed', (stored, current) => {
    // Written before `open`, so that the filter finds it when it reads its options on being built.
    localStorage.setItem(CACHE, JSON.stringify({ [KEY]: stored }))
    expect(open(config).screen.currentFilter.filterOptions).toEqual(current)
  })

  it('never touch what the screen gave as its defaults', () => {
    const { screen } = open(config)
    Object.assign(screen.currentFilter.filterOptions, { showInProject: false })
    expect(filterOptions.showInProject).toBe(true)
  })
})

it('asks for more as long as the end of the list is in sight', () => {
  // Holds the callback of each observer created, so that the test can report what is in sight.
  const sights: ((entries: object[]) => void)[] = []
  const observe = vi.fn()
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe = observe
      disconnect() {}
      constructor(callback: (entries: object[]) => void) {
        sights.push(callback)
      }
    },
  )
  const onInfinite = vi.fn()
  const { draw, scope } = startLegacy([filtersModule])
  draw('<infinite-scroll on-infinite="onInfinite()"></infinite-scroll>', { onInfinite })
  // Only the second report, with the end in sight, may ask for more.
  for (const isIntersecting of [false, true]) sights[0]?.([{ isIntersecting }])
  expect(onInfinite).toHaveBeenCalledOnce()
  scope.$broadcast('scroll.infiniteScrollComplete')
  // Observed once at the start and again when loading is complete. A new observation reports the
  // current state, so an end that is still in sight can ask again.
  expect(observe).toHaveBeenCalledTimes(2)
  vi.unstubAllGlobals()
})
