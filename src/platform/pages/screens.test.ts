/*
 * Runs a small AngularJS app with the router and the page outlet to show when a page's code is
 * asked for. The loader fails at its first call and succeeds at its second, so one test passes
 * through a plain route, a failed visit and a repeated one. The steps build on each other and must
 * keep their order.
 */
import '@uirouter/angularjs'
import type { StateService, UIRouter } from '@uirouter/angularjs'
import angular from 'angular'
import { expect, it, vi } from 'vitest'
import { pageOutletModule } from './page-outlet'
import { registerStates } from './page-state'
import { MissingScreens, registerScreens } from './screens'

class NoteController {
  static readonly $inject = ['$scope']
  constructor($scope: angular.IScope) {
    Object.assign($scope, { text: 'Hi' })
  }
}

const screens = angular
  .module('test.screens', [])
  .controller('NoteController', NoteController)
  .directive('strongNote', () => ({ template: '<b>{{text}}</b>' })).name

it('the code of a page comes with its first route, and is asked for again when it was missing', async () => {
  customElements.define(
    'ion-router-outlet',
    class extends HTMLElement {
      commit = async () => {}
    },
  )
  const load = vi.fn(async () => ({ screens, note: '<strong-note></strong-note>' }))
  // Only the first call is rejected; the next falls back to the function given to `vi.fn`.
  load.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const page = { template: ({ note }: { note: string }) => note, controller: 'NoteController' }
  const host = document.body.appendChild(document.createElement('page-outlet'))
  const injector = angular.bootstrap(host, [
    'ui.router',
    pageOutletModule,
    registerStates({ name: 'plain', url: '/plain', views: { $default: { template: 'Plain' } } }),
    registerScreens(load, { name: 'note', url: '/note', views: { $default: page } }),
  ])
  const $state = injector.get<StateService>('$state')
  // The failed visit is expected, so the router need not report it; `go` still rejects.
  $state.defaultErrorHandler(() => {})

  await $state.go('plain')
  expect(load).not.toHaveBeenCalled()
  await expect($state.go('note')).rejects.toMatchObject({ detail: expect.any(MissingScreens) })
  expect($state.current.name).toBe('plain')
  await $state.go('note')
  await vi.waitFor(() => expect(document.querySelector('b')?.textContent).toBe('Hi'))
  injector.get<UIRouter>('$uiRouter').dispose()
})
