/*
 * Sets up the AngularJS module for organizations with its routes, and joins its name with the
 * store slice into one feature.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { organizationRecordsModule } from './domain'
import { routerConfig } from './route-table'
import { orgSlice } from './store'

const organizationsModule = angular
  .module('app.organizations', [organizationRecordsModule, 'ui.router'])
  .config(routerConfig).name

export const organizationsFeature = defineFeature({
  module: organizationsModule,
  ...orgSlice,
})
