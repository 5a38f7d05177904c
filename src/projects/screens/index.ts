import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import {
  AssetProjectViewActivity,
  ProjectViewActivity,
} from '~/projects/components/project-activity'
import { ProjectViewAssets } from '~/projects/components/project-assets'
import { ProjectsAssetProjectsListController } from './asset-projects-controller'
import { ProjectController } from './project-controller'

export const screens = angular
  .module('app.projects.screens', [feedElementsModule])
  .value('AssetProjectViewActivity', AssetProjectViewActivity)
  .value('ProjectViewActivity', ProjectViewActivity)
  .value('ProjectViewAssets', ProjectViewAssets)
  .controller('ProjectController', ProjectController)
  .controller('ProjectsAssetProjectsListController', ProjectsAssetProjectsListController).name
