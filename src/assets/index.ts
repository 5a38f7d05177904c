/*
 * Assembles the asset feature: an Angular module with the records, the maps service and both sets
 * of routes, joined with the store slice. The maps service is listed among those for start-up.
 */
import angular from 'angular'
import { buildMapsService } from '~/core-utilities/location/maps-service'
import { defineFeature } from '~/state/feature'
import { assetRecordsModule } from './domain'
import { routerConfig, tagRouterConfig } from './route-table'
import { assetsSlice } from './store'

const assetsModule = angular
  .module('app.assets', [assetRecordsModule, 'ui.router'])
  .factory('MapsService', buildMapsService)
  .config(routerConfig)
  .config(tagRouterConfig).name

export const assetsFeature = defineFeature({
  module: assetsModule,
  ...assetsSlice,
  startUpServices: ['MapsService'],
})
