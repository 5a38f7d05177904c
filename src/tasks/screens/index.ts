/*
 * Registers with AngularJS what the pages of tasks are built from, and exports the name of the
 * module rather than the module itself, so that another module can list it as a dependency. The
 * page components go in as plain values and the two controllers under their own names. The run
 * blocks follow once the injector exists: one fills the template cache, the others pass
 * RequirementItem and TaskDetailsNavContainer through runInjector.
 */
import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import { runInjector } from '~/core-utilities/injector'
import { zipDownloadsModule } from '~/files/downloads'
import { injectable } from '~/platform/services'
import { plansModule } from '~/projects/screens/plans'
import { RequirementItem } from '~/requirements/components/requirement-list/requirement-item'
import {
  AssetTaskViewActivity,
  ProjectTaskViewActivity,
  TemplateTaskViewActivity,
} from '~/tasks/components/task-activity'
import { TaskDetailsNavContainer } from '~/tasks/components/task-details-nav'
import { requirementFilterTemplate } from '~/tasks/components/task-filter-template'
import {
  AssetProjectViewTasks,
  ProjectViewTasks,
  ProjectViewTemplate,
} from '~/tasks/components/task-list-page/tasks-pages'
import {
  AssetTaskViewRequirements,
  ProjectTaskViewRequirements,
  TemplateTaskViewRequirements,
} from '~/tasks/components/task-requirements'
import { AssetTaskViewTimerLog, ProjectTaskViewTimerLog } from '~/tasks/components/task-timer-log'
import { taskElementsModule } from '~/tasks/task-elements'
import { timerExportModule } from '~/timers/export'
import { TasksDetailsController } from './tasks-details-controller'
import { TasksListController } from './tasks-list-controller'

/**
 * This has to be a run block, because $templateCache does not exist yet while modules are being
 * configured. A lookup of this key then finds the markup in the cache and sends no request for it.
 */
const cacheTemplates = injectable(['$templateCache'], ($templateCache) => {
  $templateCache.put('tasks/tasks-details-filter', requirementFilterTemplate)
})

/**
 * The injector finds each entry by its string, so changing a string breaks whoever asks for it,
 * while renaming an import does not.
 */
export const screens = angular
  .module('app.tasks.screens', [
    timerExportModule,
    feedElementsModule,
    taskElementsModule,
    zipDownloadsModule,
    plansModule,
  ])
  .value('AssetProjectViewTasks', AssetProjectViewTasks)
  .value('AssetTaskViewActivity', AssetTaskViewActivity)
  .value('AssetTaskViewRequirements', AssetTaskViewRequirements)
  .value('AssetTaskViewTimerLog', AssetTaskViewTimerLog)
  .value('ProjectTaskViewActivity', ProjectTaskViewActivity)
  .value('ProjectTaskViewRequirements', ProjectTaskViewRequirements)
  .value('ProjectTaskViewTimerLog', ProjectTaskViewTimerLog)
  .value('ProjectViewTasks', ProjectViewTasks)
  .value('ProjectViewTemplate', ProjectViewTemplate)
  .value('TemplateTaskViewActivity', TemplateTaskViewActivity)
  .value('TemplateTaskViewRequirements', TemplateTaskViewRequirements)
  .controller('TasksDetailsController', TasksDetailsController)
  .controller('TasksListController', TasksListController)
  .run(cacheTemplates)
  .run(runInjector(RequirementItem))
  .run(runInjector(TaskDetailsNavContainer)).name
