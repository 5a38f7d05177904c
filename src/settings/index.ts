import angular from 'angular'
import { ApiVersionCheckService } from './api-version-check-service'
import { AppSettingsProvider } from './app-settings'

export type { AppSettings } from './app-settings'

export const settingsModule = angular
  .module('app.settings', [])
  .provider('$settings', AppSettingsProvider)
  .factory('ApiVersionCheckService', ApiVersionCheckService).name
