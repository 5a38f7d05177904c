import angular from 'angular'
import { defineFeature } from '~/state/feature'
import {
  routerAssetFileRequirementsProvider,
  routerAssetFormRequirementsProvider,
  routerProjectsFileRequirementsProvider,
  routerProjectsFormRequirementsProvider,
} from './route-table'

const requirementsModule = angular
  .module('app.requirements', ['ui.router'])
  .config(routerAssetFileRequirementsProvider)
  .config(routerAssetFormRequirementsProvider)
  .config(routerProjectsFileRequirementsProvider)
  .config(routerProjectsFormRequirementsProvider).name

export const requirementsFeature = defineFeature({ module: requirementsModule })
