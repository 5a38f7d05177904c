/*
 * Registers the task record classes and the metrics service with Angular under one module.
 */
import angular from 'angular'
import { AbstractTaskProvider } from './abstract-task'
import { AssetTaskDomainProvider } from './asset-task'
import { TaskApprovalDomainProvider, TaskDependencyDomainProvider } from './relations'
import { TaskDomainProvider } from './task'
import { buildTaskMetricsService } from './task-metrics-service'

/**
 * The chain ends in the module's name, a string, which is what another module lists as its
 * dependency; 'domain' has to be registered by the time the injector starts.
 */
export const taskRecordsModule = angular
  .module('app.tasks.records', ['domain'])
  .provider('$$AbstractTask', AbstractTaskProvider)
  .provider('AssetTaskDomain', AssetTaskDomainProvider)
  .provider('TaskApprovalDomain', TaskApprovalDomainProvider)
  .provider('TaskDependencyDomain', TaskDependencyDomainProvider)
  .provider('TaskDomain', TaskDomainProvider)
  .factory('TaskMetricsService', buildTaskMetricsService).name
