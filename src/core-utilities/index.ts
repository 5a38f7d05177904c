import angular from 'angular'
import { deviceServicesModule } from './device-services'
import { fileDialogModule } from './file-dialog'
import { I18nComponent } from './i18n'
import { runInjector } from './injector'
import { exceptionLoggerModule } from './logging/exception-logger'
import { miscUtilsModule } from './misc'
import { authCacheService } from './storage'
import { wizardsModule } from './wizards'

/** The shared utilities of the legacy layer. */
export const coreUtilitiesModule = angular
  .module('app.core-utilities', [
    deviceServicesModule,
    exceptionLoggerModule,
    fileDialogModule,
    miscUtilsModule,
    wizardsModule,
  ])
  .value('authCacheService', authCacheService)
  .run(runInjector(I18nComponent)).name
