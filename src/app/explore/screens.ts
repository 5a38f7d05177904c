/*
 * Registers the organizations screen as an angular value, exporting the module's name.
 */
import angular from 'angular'
import { AppNavigationOrgs } from './organizations'

export const screens = angular
  .module('app.explore.screens', [])
  .value('AppNavigationOrgs', AppNavigationOrgs).name
