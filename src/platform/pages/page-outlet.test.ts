/*
 * Drives the outlet through a real router and injector, with the kit's element replaced by one
 * whose commit is a mock. Some states are plain pages, while area, zone and part hold outlets of
 * their own, and the pages write the events they receive into one shared log. Tests mostly visit a
 * state with go, which starts a new log, waits for the page change and returns the lines written
 * meanwhile. They compare the order of those lines, the calls of commit and what the document
 * shows as not hidden.
 */
import '@uirouter/angularjs'
import type { StateService, UIRouter } from '@uirouter/angularjs'
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { findPageAround } from './page'
import { pageOutletModule } from './page-outlet'
import { type PageView, registerStates } from './page-state'
import { VIEW_EVENTS } from './view-events'
import type { ViewSwitcher } from './view-switcher'

type Change = [entering: Element, leaving: Element | undefined, animation: { direction: string }]

const TOLD = ['BEFORE_ENTER', 'ENTER', 'LEAVE', 'SCOPE_DESTROY'] as const

/** Takes the place of the kit's element, which animates one page after another. */
const commit = vi.fn(async (..._change: Change) => {})
const report = vi.fn()
const clearOnNone = vi.fn((_next: string, previous: string) => previous.startsWith('area'))

/** What the page of that name waits for. */
let slow: Promise<void>
let log: string[]
/** The pages that take themselves for being on screen. */
let onScreen: string[]
/** The pages in which something was begun. */
let begun: string[]
let $state: StateService
let $rootScope: angular.IRootScopeService & { news?: string }
let $viewSwitcher: ViewSwitcher

/** A page that writes down what it is told. */
const page = (name: string, view: PageView = {}): PageView => ({
  template: `<p>${name}</p><input /><button></button>`,
  controller: class {
    static $inject = ['$scope', '$stateParams', '$element']
    constructor($scope: angular.IScope, { id = '' }: { id?: string }, $element: JQLite) {
      log.push(`${name}${id} BUILT`)
      const presence = findPageAround($element)?.presence
      presence?.isOnScreen$.subscribe((isOnScreen) => {
        // A page that comes on screen again moves to the end of the list, so the order depends on
        // the visits before. Tests with several visits sort it first.
        onScreen = onScreen.filter((other) => other !== name).concat(isOnScreen ? name : [])
      })
      // The list is read whenever the cache asks, so a test can begin or end something in a page
      // long after it was built.
      presence?.keepWhile(() => begun.includes(name))
      for (const event of TOLD)
        $scope.$on(VIEW_EVENTS[event], () => log.push(`${name}${id} ${event}`))
    }
  },
  ...view,
})

const buildStates = () =>
  registerStates(
    ...['a', 'b', 'c', 'd'].map((name) => ({
      name,
      url: `/${name}/:id`,
      params: { id: '' },
      views: { $default: page(name) },
    })),
    {
      name: 'news',
      url: '/news',
      views: { $default: page('news', { template: '<p>{{ news }}</p>' }) },
    },
    {
      name: 'slow',
      url: '/slow',
      views: { $default: page('slow') },
      resolve: { code: () => slow },
    },
    { name: 'fresh', url: '/fresh', views: { $default: page('fresh', { cache: false }) } },
    {
      name: 'area',
      url: '/area',
      abstract: true,
      views: { $default: page('area', { template: '<page-outlet name="inner"></page-outlet>' }) },
    },
    { name: 'area.x', url: '/x', views: { inner: page('x') } },
    { name: 'area.y', url: '/y', views: { inner: page('y') } },
    { name: 'area.new', url: '/new', views: { inner: page('new', { cache: false }) } },
    {
      name: 'area.part',
      url: '/part',
      abstract: true,
      views: { inner: page('part', { template: '<page-outlet name="innermost"></page-outlet>' }) },
    },
    { name: 'area.part.z', url: '/z', views: { innermost: page('z') } },
    {
      name: 'zone',
      url: '/zone',
      abstract: true,
      views: { $default: page('zone', { template: '<page-outlet name="inner"></page-outlet>' }) },
    },
    { name: 'zone.x', url: '/x', views: { inner: page('zone.x') } },
    {
      name: 'broken',
      url: '/broken',
      views: { $default: page('broken', { controller: 'Missing' }) },
    },
  )

beforeAll(() => {
  customElements.define(
    'ion-router-outlet',
    class extends HTMLElement {
      /**
       * The right-hand side is the mock of the module, not the field itself. Nested outlets
       * therefore record their calls in the same place as the outer one.
       */
      commit = commit
    },
  )
})

beforeEach(() => {
  log = []
  onScreen = []
  begun = []
  // Forgets the calls but keeps the implementations, so commit still resolves at once and
  // clearOnNone still answers by the name.
  vi.clearAllMocks()
  const host = document.body.appendChild(document.createElement('page-outlet'))
  const injector = angular.bootstrap(host, [
    'ui.router',
    pageOutletModule,
    buildStates(),
    ($provide: angular.auto.IProvideService) => {
      // Replaces the module's own settings, as the last registration of a name wins. The capacity
      // of 3 counts the shown page too.
      $provide.value('pageOutletSettings', { capacity: 3, clearOnNone })
      $provide.value('$exceptionHandler', report)
    },
  ])
  $state = injector.get('$state')
  $rootScope = injector.get('$rootScope')
  $state.defaultErrorHandler(() => {})
  $viewSwitcher = injector.get('$viewSwitcher')
  // Vitest runs a function returned from beforeEach after the test, so the next one starts with a
  // new router and an empty body.
  return () => {
    injector.get<UIRouter>('$uiRouter').dispose()
    document.body.replaceChildren()
  }
})

/**
 * The router's promise does not cover the outlet's own chain of page changes. A timer fires only
 * after the pending microtasks, so a change that nothing holds up is through by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve, 10))

/**
 * Lines from an earlier visit whose animation was held back land in the log of the later one.
 */
const go = async (name: string, id?: string) => {
  log = []
  await $state.go(name, { id })
  await settled()
  return log
}
/** Lets the next page slide until the call of what it returns. */
const holdAnimation = () => {
  // A promise runs its executor at once, so end is already the real resolver when it is returned.
  let end = () => {}
  commit.mockReturnValueOnce(
    new Promise((resolve) => {
      end = resolve
    }),
  )
  return end
}
/**
 * A page inside a hidden page counts as hidden too, whatever its own class. Pages that only hold
 * an outlet have no paragraph and do not turn up here.
 */
const shown = () =>
  [...document.querySelectorAll('.ion-page > p')]
    .filter((it) => !it.closest('.ion-page-hidden'))
    .map((it) => it.textContent)
const directions = () => commit.mock.calls.map(([, , { direction }]) => direction)

it('builds a page once, and shows it again as it was left', async () => {
  expect(await go('a', '1')).toEqual(['a1 BUILT', 'a1 BEFORE_ENTER', 'a1 ENTER'])
  const field = document.querySelector('input') as HTMLInputElement
  field.value = 'typed'
  // The page before is told LEAVE only once commit has resolved, and the new one gets ENTER after
  // that.
  expect(await go('b')).toEqual(['b BUILT', 'b BEFORE_ENTER', 'a1 LEAVE', 'b ENTER'])
  expect(await go('a', '1')).toEqual(['a1 BEFORE_ENTER', 'b LEAVE', 'a1 ENTER'])
  expect([shown(), field.value]).toEqual([['a'], 'typed'])
  // The first visit has the direction "none", which reaches the kit as "forward" with a duration
  // of 0. The last one finds a1 as the key before b in the history, and so goes back.
  expect(directions()).toEqual(['forward', 'forward', 'back'])
})

it('gives the keyboard back where it was in a page, which does not scroll for it', async () => {
  await go('a')
  const button = document.querySelector('.ion-page:not(.ion-page-hidden) button') as HTMLElement
  // It has to be a button: a focused field such as the input beside it would not be remembered.
  button.focus()
  await go('b')
  expect(document.activeElement?.textContent).toBe('b')
  const focus = vi.spyOn(button, 'focus')
  await go('a')
  expect(document.activeElement).toBe(button)
  expect(focus).toHaveBeenCalledExactlyOnceWith({ preventScroll: true })
})

it('keeps pages of other parameters apart, and only as many as it may', async () => {
  await go('a', '1')
  expect(await go('a', '2')).toContain('a2 BUILT')
  await go('b')
  // With a1, a2 and b idle and c shown, there are 4 pages for 3 places, so the one shown longest
  // ago goes.
  expect(await go('c')).toEqual([
    'c BUILT',
    'c BEFORE_ENTER',
    'b LEAVE',
    'a1 SCOPE_DESTROY',
    'c ENTER',
  ])
  expect(await go('a', '2')).not.toContain('a2 BUILT')
  expect(await go('a', '1')).toContain('a1 BUILT')
})

it('builds a page anew at every visit where its route says so', async () => {
  await go('fresh')
  expect(await go('a')).toContain('fresh SCOPE_DESTROY')
  expect(await go('fresh')).toContain('fresh BUILT')
})

it('keeps a page that waits for the animation of the one before it', async () => {
  await go('a')
  const endAnimation = holdAnimation()
  await $state.go('b')
  // This page is built while b still slides in. When b is through, the cache is told of both the
  // shown and the wanted page; without the latter, a page that is rebuilt at every visit would be
  // destroyed before it appears.
  await go('fresh')
  endAnimation()
  await settled()
  expect(log.at(-1)).toBe('fresh ENTER')
  expect(log).not.toContain('fresh SCOPE_DESTROY')
})

it('says that it waits for a page that is slow to come, unless the member goes elsewhere', async () => {
  await go('a')
  const isWaiting = () => document.body.classList.contains('awaits-page')
  let arrive = () => {}
  slow = new Promise((resolve) => {
    arrive = resolve
  })
  const visit = $state.go('slow')
  expect(isWaiting()).toBe(false)
  await vi.waitFor(() => expect(isWaiting()).toBe(true))
  arrive()
  await visit
  await vi.waitFor(() => expect(isWaiting()).toBe(false))

  await go('a')
  // This promise never settles, so only the visit to another page can end the waiting.
  slow = new Promise(() => {})
  $state.go('slow').catch(() => {})
  await vi.waitFor(() => expect(isWaiting()).toBe(true))
  await go('b')
  expect(isWaiting()).toBe(false)
})

it('keeps the oldest page when it is the next to show', async () => {
  for (const id of ['1', '2', '3']) await go('a', id)
  const endAnimation = holdAnimation()
  await $state.go('b')
  // The cache holds a1, a2, a3 and b when b has arrived. As a1 is wanted it counts as shown along
  // with b, so 2 idle and 2 shown pages exceed the capacity by 1, and a2 goes instead of a1.
  await go('a', '1')
  endAnimation()
  await settled()
  expect(log.at(-1)).toBe('a1 ENTER')
  expect(log).not.toContain('a1 SCOPE_DESTROY')
})

it('shows where a quick member ends up, and nothing of what they skipped', async () => {
  await go('a')
  log = []
  // Each call overtakes the one before it, whose promise then rejects; the empty catch keeps that
  // from failing the run.
  for (const name of ['b', 'c', 'd']) $state.go(name).catch(() => {})
  await settled()
  expect(shown()).toEqual(['d'])
  expect(log.filter((line) => /^[bc]/.test(line))).toEqual([])
})

it('tells the pages within a page of its coming and going', async () => {
  await go('area.x')
  expect(await go('area.y')).toEqual(['y BUILT', 'y BEFORE_ENTER', 'x LEAVE', 'y ENTER'])
  const left = await go('a')
  expect(left).toContain('area LEAVE')
  expect(left).toContain('y LEAVE')
  expect(await go('area.y')).toEqual(
    expect.arrayContaining(['area BEFORE_ENTER', 'y BEFORE_ENTER', 'area ENTER', 'y ENTER']),
  )
  await go('a')
  // The inner outlet still had y, which was told LEAVE along with area. It lets go of y as soon as
  // x is wanted, so that the BEFORE_ENTER of area is not passed on to y.
  const back = await go('area.x')
  expect(back).toContain('x ENTER')
  expect(back).not.toContain('y BEFORE_ENTER')
})

it('lets the pages know whether they are on screen, from the beginning of each change', async () => {
  await go('area.x')
  expect(onScreen).toEqual(['area', 'x'])
  const duringChange: string[] = []
  // By the time commit is called, the entering page has been told BEFORE_ENTER and the leaving one
  // is off screen. That x is gone as well comes from its presence being combined with that of
  // area.
  commit.mockImplementationOnce(async () => void duringChange.push(...onScreen))
  await go('a')
  expect(duringChange).toEqual(['a'])
  for (const name of ['b', 'c', 'area.x']) $state.go(name).catch(() => {})
  await settled()
  expect(onScreen.sort()).toEqual(['area', 'x'])
  await go('area.y')
  expect(onScreen.sort()).toEqual(['area', 'y'])
})

it('keeps no page for the next visit within a kept page where its route says so', async () => {
  await go('area.new')
  // On LEAVE the inner outlet has no config any more and drops a page that would be rebuilt
  // anyway, while area itself stays in the outer cache.
  const left = await go('a')
  expect(left).toContain('new SCOPE_DESTROY')
  expect(left).not.toContain('area SCOPE_DESTROY')
  expect(await go('area.new')).toEqual(expect.arrayContaining(['new BUILT', 'new ENTER']))
  expect(shown()).toEqual(['new'])
})

it('tells views of the same name in two pages apart', async () => {
  // The outlets number themselves as they are linked: the outer one is 0, so the two called inner
  // become "$default-1.inner" and "$default-2.inner" for the router.
  for (const name of ['area.x', 'zone.x', 'area.y']) await go(name)
  expect(shown()).toEqual(['y'])
  expect(await go('zone.x')).not.toContain('zone.x BUILT')
  expect(shown()).toEqual(['zone.x'])
})

it('keeps a page for as long as something is begun there, beside all others', async () => {
  // The need of x counts for area as well, since a page passes its needs on to the page around it.
  // After the visit to d only b and c are idle, which with d makes 3, and nothing has to go.
  begun = ['a', 'x']
  await go('a')
  await go('area.x')
  for (const name of ['b', 'c', 'd']) await go(name)
  // Those take no room from the others.
  for (const name of ['b', 'area.x']) expect(await go(name)).not.toContain(`${name} BUILT`)
  expect(log).not.toContain('x BUILT')
  const leaveArea = (next: string) => {
    // Without animation the direction is "none", and only then is clearOnNone asked, which agrees
    // when area is left.
    $viewSwitcher.nextViewOptions({ disableAnimate: true })
    return go(next)
  }
  // The return to area left c, d and b idle, one too many with area itself, so c had already been
  // dropped.
  expect(await leaveArea('c')).toContain('c BUILT')
  expect(await go('area.x')).not.toContain('x BUILT')

  begun = ['a']
  expect(await leaveArea('b')).toContain('area SCOPE_DESTROY')
  expect(await go('a')).not.toContain('a BUILT')
  // Nobody finds it again there.
  begun = ['a', 'new']
  await go('area.new')
  // The inner outlet drops its page on LEAVE, before the kept pages are cleared, so what was begun
  // in it no longer holds area.
  expect(await leaveArea('b')).toContain('area SCOPE_DESTROY')
  log = []
  // Unlike leaving without an animation, this also drops pages in which something was begun,
  // sparing just the wanted and the displayed one.
  $viewSwitcher.clearCache()
  expect(log).toContain('a SCOPE_DESTROY')
})

it('drops all kept pages of an area that is left without an animation', async () => {
  await go('area.x')
  await go('area.part.z')
  $viewSwitcher.nextViewOptions({ disableAnimate: true })
  // When area goes, the outlets within it empty their caches in turn. That reaches x, which was
  // merely kept, and z two levels down.
  const dropped = ['area', 'part', 'x', 'z'].map((name) => `${name} SCOPE_DESTROY`)
  expect(await go('a')).toEqual(expect.arrayContaining(dropped))
  expect(document.querySelectorAll('.ion-page')).toHaveLength(1)
  expect(clearOnNone).toHaveBeenCalledWith('a', 'area')
})

it('moves a page as it was asked to, once', async () => {
  await go('a')
  $viewSwitcher.nextDirection('back')
  await go('b')
  await go('c')
  // The asked direction is used up by the visit to b. For c the history decides again.
  expect(directions().slice(1)).toEqual(['back', 'forward'])
})

it('reports a page that cannot be built, and leaves the one before it on the screen', async () => {
  await go('a')
  await go('broken')
  // Building fails before the outlet changes its wanted page or its history, so a remains
  // displayed and the visit to b works as usual.
  expect(report).toHaveBeenCalledExactlyOnceWith(expect.any(Error), 'page "broken"')
  expect(shown()).toEqual(['a'])
  await go('b')
  expect(shown()).toEqual(['b'])
})

it('shows in a kept page what has changed while it slept', async () => {
  await go('news')
  await go('a')
  // The suspended scope of the news page takes no part in this digest. Its text is brought up to
  // date by the digest requested when the page enters again.
  $rootScope.$apply(() => {
    $rootScope.news = 'Storm warning'
  })
  await go('news')
  expect(shown()).toEqual(['Storm warning'])
})
