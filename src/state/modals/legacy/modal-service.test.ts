/*
 * Exercises the legacy `$modal` service inside a real AngularJS injector, with route transitions,
 * template loading and error handling replaced by fakes. Dialogs are opened through `open`, which
 * reports how `result` ends to the shared spy `settled`, and are closed by handle, key press or
 * route change. Time is faked, so a fade ends only when `pass` moves the clock. The tests share
 * one document, so whatever a test leaves open has to be cleared before the next.
 */
import '@uirouter/angularjs'
import angular from 'angular'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { untilCancelled } from '~/core-utilities/cancelled-saves'
import { legacyModalsModule } from '.'
import type { LegacyModalOptions, ModalHandle, ModalService } from './modal-service'

const template = '<div class="card">{{title}}<input id="name"></div>'

const pageHooks = { start: new Set<() => void>(), success: new Set<() => void>() }
const changeRoute = (phase: keyof typeof pageHooks) => {
  for (const hook of pageHooks[phase]) hook()
}
/**
 * Gives back a function that takes the hook out again, like the real `$transitions`; the sizes of
 * these sets therefore show whether a dialog has stopped watching the page.
 */
const watch = (phase: keyof typeof pageHooks) => (_criteria: object, hook: () => void) => {
  pageHooks[phase].add(hook)
  return () => pageHooks[phase].delete(hook)
}
const notFound = new Error('404')

// A refusal rejects both `result` and `modal`, and many tests handle only the first, so unhandled
// rejections must not count as errors here. The injector is built without a bootstrap, which would
// otherwise supply `$rootElement`.
angular
  .module('test', [legacyModalsModule])
  .config([
    '$qProvider',
    ($qProvider: angular.IQProvider) => $qProvider.errorOnUnhandledRejections(false),
  ])
  .value('$rootElement', angular.element('<div>'))
  .value('$exceptionHandler', () => {})
  .factory('$templateRequest', ['$q', ($q: angular.IQService) => () => $q.reject(notFound)])
  .value('$transitions', { onStart: watch('start'), onSuccess: watch('success') })

describe('$modal', () => {
  let $modal: ModalService
  let $rootScope: angular.IRootScopeService
  let handle: ModalHandle
  const settled = vi.fn()

  class Rename {
    static $inject = ['$scope', '$modal', 'title']
    constructor($scope: angular.IScope, given: ModalHandle, title: string) {
      Object.assign($scope, { title })
      handle = given
    }
  }
  const open = (options: LegacyModalOptions = {}) => {
    const opened = $modal.showModal({
      template,
      controller: Rename,
      locals: { title: 'Rename' },
      ...options,
    })
    opened.result.then(
      (result) => settled('result', result),
      (reason) => settled('reason', reason),
    )
    // Gives the dialog time to enter and take the focus, and delivers a refusal to `settled`
    // before the test goes on.
    pass(50)
    return opened
  }
  // The digest is needed besides the clock: `$q` runs its callbacks in a digest, and a plain
  // rejection starts no timer that would bring one.
  const pass = (duration: number) => {
    vi.advanceTimersByTime(duration)
    $rootScope.$digest()
  }
  const press = (key: string) => document.dispatchEvent(new KeyboardEvent('keydown', { key }))
  const isCovered = () => document.body.classList.contains('modal-open')

  beforeEach(() => {
    // The clock is faked before the injector exists, because AngularJS takes hold of `setTimeout`
    // when it creates its browser service.
    vi.useFakeTimers()
    settled.mockClear()
    const $injector = angular.injector(['ng', 'test'])
    $modal = $injector.get('$modal')
    $rootScope = $injector.get('$rootScope')
  })
  afterEach(() => {
    // The 300 ms are the whole fade, after which a dialog leaves the stack and the document. This
    // must run before the real timers return, or the pending fades would not end.
    for (const dialog of $modal.stack) dialog.hide()
    pass(300)
    vi.useRealTimers()
  })

  it('draws the template on a scope of its own, and resolves with what the controller gives', () => {
    open()
    expect(document.body.textContent).toContain('Rename')
    expect(document.activeElement?.id).toBe('name')
    expect(isCovered()).toBe(true)
    handle.hide('Mast')
    pass(300)
    expect(settled).toHaveBeenCalledExactlyOnceWith('result', 'Mast')
    expect($modal.stack).toEqual([])
    expect(document.querySelector('.modal-backdrop')).toBeNull()
    expect(isCovered()).toBe(false)
  })

  it('closes the top dialog alone by Escape', () => {
    open()
    open()
    press('Escape')
    pass(300)
    // Escape hides the dialog without its handle, so nothing has begun to settle and the result is
    // rejected with `null`. Only one of the two dialogs may react.
    expect(settled).toHaveBeenCalledExactlyOnceWith('reason', null)
    expect($modal.stack).toHaveLength(1)
  })

  it('stays open when a tap draws anew what was tapped', () => {
    open({ template: '<div class="card"><button></button></div>' })
    const button = document.querySelector<HTMLElement>('.card > button')
    // The button is gone by the time the click bubbles up to the backdrop, which must not take a
    // detached target for a tap beside the dialog.
    button?.addEventListener('click', () => button.remove())
    button?.click()
    pass(1000)
    expect(settled).not.toHaveBeenCalled()
  })

  it('keeps the result of a controller that then leaves the screen', () => {
    open()
    handle.hide('saved')
    // The route change also asks for a rejection, but both wait for the same fade and the callback
    // of `hide` was added first, so 'saved' wins.
    changeRoute('start')
    pass(300)
    expect(settled).toHaveBeenCalledExactlyOnceWith('result', 'saved')
  })

  it.each([
    ['when a route change starts', 'start'],
    ['when the next page comes, though it was opened after that', 'success'],
  ] as const)('cancels %s', (_when, phase) => {
    open()
    changeRoute(phase)
    pass(300)
    // Leaving the page goes through the same closing path as the handle, with no reason given:
    // hence `undefined`, not the `null` of Escape.
    expect(settled).toHaveBeenCalledExactlyOnceWith('reason', undefined)
  })

  it.each([
    ['sends nothing more of what was given up with the page', false],
    ['lets go on what follows a save', true],
  ])('%s', async (_what, isSaved) => {
    open({ template: '<div><textarea></textarea></div>' })
    const endWork = addWorkPlace(() => true)
    // Reads the signal one microtask later, after the route change below has run synchronously.
    // Without a save the dialog gives up its entries and the signal is aborted; after
    // `hide('saved')` it is left alone.
    const following = untilCancelled(async (cancelled) => {
      await Promise.resolve()
      return cancelled.aborted
    })
    if (isSaved) handle.hide('saved')
    changeRoute('start')
    expect(await following).toBe(!isSaved)
    endWork()
  })

  it.each([
    [
      'a controller that throws',
      {
        controller: class {
          constructor() {
            throw new Error('no task')
          }
        },
      },
      'no task',
    ],
    [
      'no template',
      { template: undefined },
      '$modal.show: Creating modal without a template specified!',
    ],
  ])('rejects for %s, and leaves nothing behind', (_name, options, message) => {
    open(options as LegacyModalOptions)
    expect(settled).toHaveBeenCalledWith('reason', expect.objectContaining({ message }))
    expect($modal.stack).toEqual([])
    expect(document.querySelector('.modal-backdrop')).toBeNull()
    expect(pageHooks.start.size + pageHooks.success.size).toBe(0)
  })

  // `result` is already reported while `open` runs; the handler for `modal` is added afterwards
  // and needs the digest of `pass(0)`, hence the order of the calls.
  it('rejects both promises when the template cannot be loaded', () => {
    const { modal } = open({ templateUrl: 'missing.html' })
    modal.catch((reason) => settled('modal', reason))
    pass(0)
    expect(settled.mock.calls).toEqual([
      ['reason', notFound],
      ['modal', notFound],
    ])
  })

  it('completes what the picker of a list needs, and refuses to open without a list', () => {
    const show = vi.spyOn($modal, 'show').mockReturnValue(undefined as never)
    const loadList = () => []
    const locals = { loadList }
    $modal.showBasicSelector({ locals })
    // The caller's own object is filled in, so the check is on `locals` and not on a copy.
    expect(locals).toEqual({
      loadList,
      header: 'default.selector.header',
      toString: 'toString',
      currentValue: null,
      currentFilter: null,
    })
    expect(show.mock.lastCall?.[0]).toMatchObject({
      controller: 'SelectController',
      animation: 'slide-in-right',
    })
    expect(() => $modal.showBasicSelector({})).toThrow('requires {Object} locals')
  })
})
