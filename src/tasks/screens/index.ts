import angular from 'angular'
import { injectable } from '~/platform/services'
import { requirementFilterTemplate } from '~/tasks/components/task-filter-template'
import { taskElementsModule } from '~/tasks/task-elements'

const cacheTemplates = injectable(['$templateCache'], ($templateCache) => {
  $templateCache.put('tasks/tasks-details-filter', requirementFilterTemplate)
})

export const screens = angular
  .module('app.tasks.screens', [taskElementsModule])
  .run(cacheTemplates).name
