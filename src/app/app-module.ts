import angular from 'angular'
import { componentBridgeModule } from '~/platform/component-bridge'
import { pageOutletModule } from '~/platform/pages/page-outlet'
import { routerStoreModule } from '~/platform/router-store'
import { storeModule } from '~/state/store/store-service'
import { userModule } from '~/user'
import { appConfigModule } from './app-config'
import { shellModule } from './shell'

/** The order is the load order of the legacy layer: the configuration stands before all features. */
export const appModule = angular.module('app', [
  'ui.router',
  pageOutletModule,
  componentBridgeModule,
  storeModule,
  routerStoreModule,
  appConfigModule,
  shellModule,
  userModule,
])
