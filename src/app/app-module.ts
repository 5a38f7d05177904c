import angular from 'angular'
import { assetsModule } from '~/assets'
import { authModule } from '~/auth'
import { coreComponentsModule } from '~/core-components'
import { coreUtilitiesModule } from '~/core-utilities'
import { eventBusModule } from '~/core-utilities/misc'
import { persistentCacheModule } from '~/core-utilities/persistent-cache'
import { domainDirectivesModule } from '~/domain/directives'
import { domainModule } from '~/domain/entities'
import { domainMixinsModule } from '~/domain/entities/mixins'
import { queueModule } from '~/domain/queue'
import { realtimeModule } from '~/domain/realtime'
import { restModule } from '~/domain/rest'
import { syncNotifiersModule } from '~/domain/sync-notifiers'
import { config as configTranslateRedux } from '~/i18n/language'
import { organizationsModule } from '~/organizations'
import { personnelModule } from '~/personnel'
import { componentBridgeModule } from '~/platform/component-bridge'
import { pageOutletModule } from '~/platform/pages/page-outlet'
import { routerStoreModule } from '~/platform/router-store'
import { translationModule } from '~/platform/translation'
import { projectsModule } from '~/projects'
import { settingsModule } from '~/settings'
import { legacyModalsModule } from '~/state/modals/legacy'
import { reactModalsModule } from '~/state/modals/modal-manager-service'
import { storeModule } from '~/state/store/store-service'
import { userModule } from '~/user'
import { appConfigModule } from './app-config'
import { audioModule } from './audio'
import { shellModule } from './shell'
import { systemModule } from './system'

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
  domainDirectivesModule,
  'ui.router',
  pageOutletModule,
  componentBridgeModule,
  storeModule,
  legacyModalsModule,
  reactModalsModule,
  routerStoreModule,
  translationModule,
  configTranslateRedux(angular).name,
  appConfigModule,
  coreUtilitiesModule,
  coreComponentsModule,
  audioModule,
  shellModule,
  authModule,
  organizationsModule,
  personnelModule,
  projectsModule,
  assetsModule,
  settingsModule,
  systemModule,
  userModule,
])
