/*
 * Assembles the settings feature: an Angular module with the routes, the settings provider and the
 * version check, together with the reducers for server status and location tracking. The module is
 * handed on by its name.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { SERVER_STATUS_STATE, type SettingsState, serverStatus } from '~/state/server/server-status'
import { combineSlices } from '~/state/slices'
import { buildApiVersionCheckService } from './api-version-check-service'
import { AppSettingsProvider } from './app-settings'
import { routerConfig } from './route-table'
import { TRACK_LOCATION_NAME } from './tracking/actions'
import { trackLocation } from './tracking/track-location'

export type { AppSettings } from './app-settings'

const settingsModule = angular
  .module('app.settings', ['ui.router'])
  .config(routerConfig)
  .provider('$settings', AppSettingsProvider)
  .factory('ApiVersionCheckService', buildApiVersionCheckService).name

/**
 * The stored path repeats the reducer keys, and the start-up service repeats the factory's name,
 * so each pair has to change together.
 */
export const settingsFeature = defineFeature({
  module: settingsModule,
  reducers: {
    settings: combineSlices<SettingsState>({
      [SERVER_STATUS_STATE]: serverStatus,
      [TRACK_LOCATION_NAME]: trackLocation,
    }),
  },
  storedPaths: [['settings', TRACK_LOCATION_NAME]],
  startUpServices: ['ApiVersionCheckService'],
})
