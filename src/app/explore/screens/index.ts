/*
 * Registers the four choice screens as values of one angular module and exports the module's name,
 * by which another module can depend on it.
 */
import angular from 'angular'
import { AppNavigationAssetProjects } from './asset-projects'
import { AppNavigationAssets } from './assets'
import { AppNavigationOrgs } from './organizations'
import { AppNavigationProjects } from './projects'

export const screens = angular
  .module('app.explore.screens', [])
  .value('AppNavigationOrgs', AppNavigationOrgs)
  .value('AppNavigationProjects', AppNavigationProjects)
  .value('AppNavigationAssetProjects', AppNavigationAssetProjects)
  .value('AppNavigationAssets', AppNavigationAssets).name
