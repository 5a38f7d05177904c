/*
 * Starts a small AngularJS app on a detached element and checks that the current state and the
 * address still agree after a navigation is overtaken or refused. Both tests share one injector
 * and one browser history, so the second starts where the first ended.
 */
import '@uirouter/angularjs'
import type { StateService, TransitionService } from '@uirouter/angularjs'
import angular from 'angular'
import { firstValueFrom, Subject } from 'rxjs'
import { expect, it } from 'vitest'
import { pageOutletModule } from './pages/page-outlet'
import { registerStates } from './pages/page-state'
import { routerStoreModule } from './router-store'

/**
 * Holds back the `slow` page: its resolve waits for the next value sent here.
 */
const next$ = new Subject<string>()
angular
  .module('test', [pageOutletModule, routerStoreModule])
  .value('$ngRedux', { dispatch() {} })
  .config([
    '$locationProvider',
    ($locations: angular.ILocationProvider) => $locations.hashPrefix(''),
  ])
  .config(
    registerStates(
      { name: 'first', url: '/first' },
      { name: 'second', url: '/second' },
      { name: 'third', url: '/third' },
      { name: 'slow', url: '/slow', resolve: { slow: () => firstValueFrom(next$) } },
    ),
  )
const injector = angular.bootstrap(document.createElement('div'), ['test'], { strictDi: true })
const $state = injector.get<StateService>('$state')
const $location = injector.get<angular.ILocationService>('$location')
const settled = () => new Promise((resolve) => setTimeout(resolve, 20))
const open = async (address: string) => {
  $location.url(address)
  // `$location` passes a new address on only in a digest.
  injector.get('$rootScope').$digest()
  await settled()
}
const goBack = async () => {
  history.back()
  await settled()
}
const seePage = (name: string) =>
  expect([$state.current.name, $location.url()]).toEqual([name, `/${name}`])

it('shows the page of the address when the user went back before the next one had come', async () => {
  await open('/first')
  await open('/slow')
  await open('/first')
  // Lets the overtaken page finish loading late; it must not replace the one opened since.
  next$.next('')
  await settled()
  seePage('first')
})

it('goes back by one page after a step back that was refused', async () => {
  for (const address of ['/first', '/second', '/third']) await open(address)
  // Refuses every transition until the function it returns is called.
  const allow = injector.get<TransitionService>('$transitions').onBefore({}, () => false)
  await goBack()
  seePage('third')
  allow()
  // Had the refused step left the history one entry off, this one would not end at `second`.
  await goBack()
  seePage('second')
})
