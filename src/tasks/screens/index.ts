import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import { injectable } from '~/platform/services'
import {
  AssetTaskViewActivity,
  ProjectTaskViewActivity,
  TemplateTaskViewActivity,
} from '~/tasks/components/task-activity'
import { requirementFilterTemplate } from '~/tasks/components/task-filter-template'
import { taskElementsModule } from '~/tasks/task-elements'

const cacheTemplates = injectable(['$templateCache'], ($templateCache) => {
  $templateCache.put('tasks/tasks-details-filter', requirementFilterTemplate)
})

export const screens = angular
  .module('app.tasks.screens', [feedElementsModule, taskElementsModule])
  .value('AssetTaskViewActivity', AssetTaskViewActivity)
  .value('ProjectTaskViewActivity', ProjectTaskViewActivity)
  .value('TemplateTaskViewActivity', TemplateTaskViewActivity)
  .run(cacheTemplates).name
