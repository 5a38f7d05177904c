import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import '~/milestones/components/milestone-dialogs'
import {
  AssetProjectViewActivity,
  ProjectViewActivity,
} from '~/projects/components/project-activity'
import { ProjectViewAssets } from '~/projects/components/project-assets'
import {
  AssetProjectViewTasks,
  ProjectViewTasks,
  ProjectViewTemplate,
} from '~/projects/components/tasks-pages'
import '~/projects/components/update-project-dialog'
import { TasksListController } from '~/tasks/screens/tasks-list-controller'
import { taskElementsModule } from '~/tasks/task-elements'
import { ProjectsAssetProjectsListController } from './asset-projects-controller'
import { ProjectController } from './project-controller'

export const screens = angular
  .module('app.projects.screens', [feedElementsModule, taskElementsModule])
  .value('AssetProjectViewActivity', AssetProjectViewActivity)
  .value('AssetProjectViewTasks', AssetProjectViewTasks)
  .value('ProjectViewActivity', ProjectViewActivity)
  .value('ProjectViewAssets', ProjectViewAssets)
  .value('ProjectViewTasks', ProjectViewTasks)
  .value('ProjectViewTemplate', ProjectViewTemplate)
  .controller('ProjectController', ProjectController)
  .controller('ProjectsAssetProjectsListController', ProjectsAssetProjectsListController)
  .controller('TasksListController', TasksListController).name
