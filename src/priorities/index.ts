/*
 * Puts the feature together from its Angular module, which brings the pin records with it, and its
 * store slice. USER_PRIORITY is also given as a constant, for code that gets it by injection.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { pinRecordsModule } from './domain'
import { prioritiesSlice } from './store'
import { USER_PRIORITY } from './user-priority'

const prioritiesModule = angular
  .module('app.priorities', [pinRecordsModule])
  .constant('USER_PRIORITY', USER_PRIORITY).name

export const prioritiesFeature = defineFeature({
  module: prioritiesModule,
  ...prioritiesSlice,
})
