/*
 * Puts the tasks feature together: an Angular module with its routes and constants, and the store
 * slice beside it. The record module is a dependency, so its providers are registered before the
 * route configuration runs.
 */
import angular from 'angular'
import { TASK_STATE_HELPER } from '~/app/navigation/record-resolves'
import { defineFeature } from '~/state/feature'
import { taskRecordsModule } from './domain'
import { KEPT_STATUSES_NAME } from './names'
import {
  routerAssetTasksProvider,
  routerProjectsTasksProvider,
  routerTemplateTasksProvider,
} from './route-table'
import { tasksSlice } from './store'
import { unsentStatuses } from './store/kept-statuses'
import { TasksFilterService } from './task-filters'

const tasksModule = angular
  .module('app.tasks', [taskRecordsModule, 'ui.router'])
  .constant('TASK_STATE_HELPER', TASK_STATE_HELPER)
  .constant('TasksFilterService', TasksFilterService)
  .config(routerAssetTasksProvider)
  .config(routerTemplateTasksProvider)
  .config(routerProjectsTasksProvider).name

/**
 * The module goes in by name. The stored path leads to the kept statuses within the tasks state.
 */
export const tasksFeature = defineFeature({
  module: tasksModule,
  ...tasksSlice,
  storedPaths: [['tasks', KEPT_STATUSES_NAME]],
  unsentWork: [unsentStatuses],
})
