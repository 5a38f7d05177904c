import '@uirouter/angularjs'
import type { StateService } from '@uirouter/angularjs'
import angular from 'angular'
import { firstValueFrom, Subject } from 'rxjs'
import { expect, it } from 'vitest'
import { pageOutletModule } from './pages/page-outlet'
import { registerStates } from './pages/page-state'
import { routerStoreModule } from './router-store'

it('shows the page of the address when the user went back before the next one had come', async () => {
  const next$ = new Subject<string>()
  angular
    .module('test', [pageOutletModule, routerStoreModule])
    .value('$ngRedux', { dispatch() {} })
    .config(
      registerStates(
        { name: 'first', url: '/first' },
        { name: 'next', url: '/next', resolve: { slow: () => firstValueFrom(next$) } },
      ),
    )
  const injector = angular.bootstrap(document.createElement('div'), ['test'], { strictDi: true })
  const $state = injector.get<StateService>('$state')
  const $location = injector.get<angular.ILocationService>('$location')
  const open = async (address: string) => {
    $location.url(address)
    injector.get('$rootScope').$digest()
    await settled()
  }
  const settled = () => new Promise((resolve) => setTimeout(resolve, 20))

  await open('/first')
  await open('/next')
  await open('/first')
  next$.next('')
  await settled()
  expect([$state.current.name, $location.url()]).toEqual(['first', '/first'])
})
