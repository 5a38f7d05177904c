/*
 * Registers the milestone class with AngularJS and exports the module's name.
 */
import angular from 'angular'
import { MilestoneDomainProvider } from './milestone'

export const milestoneRecordsModule = angular
  .module('app.milestones.records', ['domain'])
  .provider('MilestoneDomain', MilestoneDomainProvider).name
