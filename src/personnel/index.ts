import angular from 'angular'
import { makeAbbreviate } from '~/core-utilities/lists'
import { defineFeature } from '~/state/feature'
import { peopleRecordsModule } from './domain'
import { buildPersonnelService } from './personnel-service'
import { routerConfig } from './route-table'
import { buildSelectPeople } from './select-people'
import { personnelSlice } from './store'

const personnelModule = angular
  .module('app.personnel', [peopleRecordsModule, 'ui.router'])
  .config(routerConfig)
  .factory('PersonnelService', buildPersonnelService)
  .factory('selectPeople', buildSelectPeople)
  .filter('abbreviate', makeAbbreviate).name

export const personnelFeature = defineFeature({
  module: personnelModule,
  ...personnelSlice,
})
