import angular from 'angular'
import { ProjectController } from './project-controller'

export const screens = angular
  .module('app.projects.screens', [])
  .controller('ProjectController', ProjectController).name
