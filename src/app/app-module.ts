import angular from 'angular'
import { eventBusModule } from '~/core-utilities/misc'
import { persistentCacheModule } from '~/core-utilities/persistent-cache'
import { realtimeModule } from '~/domain/realtime'
import { syncNotifiersModule } from '~/domain/sync-notifiers'
import { componentBridgeModule } from '~/platform/component-bridge'
import { pageOutletModule } from '~/platform/pages/page-outlet'
import { routerStoreModule } from '~/platform/router-store'
import { storeModule } from '~/state/store/store-service'
import { userModule } from '~/user'
import { appConfigModule } from './app-config'
import { shellModule } from './shell'

/** The order is the load order of the legacy layer: the configuration stands before all features. */
export const appModule = angular.module('app', [
  persistentCacheModule,
  eventBusModule,
  realtimeModule,
  syncNotifiersModule,
  'ui.router',
  pageOutletModule,
  componentBridgeModule,
  storeModule,
  routerStoreModule,
  appConfigModule,
  shellModule,
  userModule,
])
