import angular from 'angular'
import { componentDirective } from '~/platform/component-bridge'
import { buildApiVersionCheckService } from './api-version-check-service'
import { AppSettingsProvider } from './app-settings'
import { routerConfig } from './route-table'
import { AppSettingsController } from './screens/app-settings-controller'
import './screens/app-settings.css'
import { SettingsViewHeader } from './screens/settings-view-header'

export type { AppSettings } from './app-settings'

export const settingsModule = angular
  .module('app.settings', ['ui.router'])
  .config(routerConfig)
  .provider('$settings', AppSettingsProvider)
  .factory('ApiVersionCheckService', buildApiVersionCheckService)
  .controller('AppSettingsController', AppSettingsController)
  .directive('settingsViewHeader', componentDirective(SettingsViewHeader, [])).name
