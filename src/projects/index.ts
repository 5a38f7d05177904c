/*
 * Puts together the projects feature: an AngularJS module with its records, lock service and
 * routes, joined with the store slice into one feature definition.
 */
import angular from 'angular'
import { milestoneRecordsModule } from '~/milestones/domain'
import { defineFeature } from '~/state/feature'
import { TaskStatusService } from '~/tasks/status-icons'
import { projectRecordsModule } from './domain'
import { buildParentStatusService, ParentStatusService } from './parent-status-service'
import { routerAssetProjectProvider, routerConfig, routerProjectProvider } from './route-table'
import { projectsSlice } from './store'
import { projectListActions } from './store/list-actions'

/**
 * The closing `.name` leaves a string here, not the module object.
 */
const projectsModule = angular
  .module('app.projects', [projectRecordsModule, milestoneRecordsModule, 'ui.router'])
  .constant('TaskStatusService', TaskStatusService)
  .factory(ParentStatusService.SERVICE_NAME, buildParentStatusService)
  .config(routerConfig)
  .config(routerAssetProjectProvider)
  .config(routerProjectProvider).name

/**
 * deleteErrors has to follow the spread, since the later key wins; the slice's own errors are
 * spread in again to keep them.
 */
export const projectsFeature = defineFeature({
  module: projectsModule,
  ...projectsSlice,
  deleteErrors: [...projectsSlice.deleteErrors, projectListActions.deleteItemError],
})
