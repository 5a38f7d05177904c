/*
 * Registers the pin's domain class with Angular and exports the module's name, which other modules
 * list as a dependency.
 */
import angular from 'angular'
import { UserPinDomainProvider } from './user-pin'

export const pinRecordsModule = angular
  .module('app.priorities.records', ['domain'])
  .provider('UserPinDomain', UserPinDomainProvider).name
