/*
 * Joins the requirement records, their page routes and their state slice into one feature for the
 * app.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { requirementRecordsModule } from './domain'
import {
  routerAssetFileRequirementsProvider,
  routerAssetFormRequirementsProvider,
  routerProjectsFileRequirementsProvider,
  routerProjectsFormRequirementsProvider,
} from './route-table'
import { requirementsSlice } from './store'

/**
 * The records come in as a module name. The routes run in the config phase, before Angular creates
 * services for the app.
 */
const requirementsModule = angular
  .module('app.requirements', [requirementRecordsModule, 'ui.router'])
  .config(routerAssetFileRequirementsProvider)
  .config(routerAssetFormRequirementsProvider)
  .config(routerProjectsFileRequirementsProvider)
  .config(routerProjectsFormRequirementsProvider).name

export const requirementsFeature = defineFeature({
  module: requirementsModule,
  ...requirementsSlice,
})
