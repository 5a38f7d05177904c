/*
 * Registers the push service's builder as an Angular factory and exports the module's name.
 */
import angular from 'angular'
import { buildMobilePushService } from './mobile-push-service'

export type { ChatOpener } from './device-messages'

export const pushModule = angular
  .module('app.core-utilities-implementation.push-notifications', [])
  .factory('mobilePushService', buildMobilePushService).name
