import angular from 'angular'
import { ProjectsAssetProjectsListController } from './asset-projects-controller'
import { ProjectController } from './project-controller'

export const screens = angular
  .module('app.projects.screens', [])
  .controller('ProjectController', ProjectController)
  .controller('ProjectsAssetProjectsListController', ProjectsAssetProjectsListController).name
