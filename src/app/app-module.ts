import angular from 'angular'
import { coreUtilitiesModule } from '~/core-utilities'
import { eventBusModule } from '~/core-utilities/misc'
import { persistentCacheModule } from '~/core-utilities/persistent-cache'
import { domainModule } from '~/domain/entities'
import { domainMixinsModule } from '~/domain/entities/mixins'
import { queueModule } from '~/domain/queue'
import { realtimeModule } from '~/domain/realtime'
import { restModule } from '~/domain/rest'
import { syncNotifiersModule } from '~/domain/sync-notifiers'
import { features } from '~/globals/features'
import { componentBridgeModule } from '~/platform/component-bridge'
import { pageOutletModule } from '~/platform/pages/page-outlet'
import { routerStoreModule } from '~/platform/router-store'
import { translationModule } from '~/platform/translation'
import type { Feature } from '~/state/feature'
import { legacyModalsModule } from '~/state/modals/legacy'
import { reactModalsModule } from '~/state/modals/modal-manager-service'
import { storeModule } from '~/state/store/store-service'
import { appConfigModule } from './app-config'

/** The order is the load order of the legacy layer: the configuration stands before all features. */
export const appModule = angular.module('app', [
  persistentCacheModule,
  eventBusModule,
  realtimeModule,
  queueModule,
  restModule,
  syncNotifiersModule,
  domainModule,
  domainMixinsModule,
  'ui.router',
  pageOutletModule,
  componentBridgeModule,
  storeModule,
  legacyModalsModule,
  reactModalsModule,
  routerStoreModule,
  translationModule,
  appConfigModule,
  coreUtilitiesModule,
  ...features.flatMap(({ module }: Feature) => module ?? []),
])
