/*
 * Registers the service for audio notifications and exports the name of its module.
 */
import angular from 'angular'
import { buildAudioNotificationService } from './audio-notification-service'

export const audioModule = angular
  .module('app.core-utilities.notifications', [])
  .factory('audioNotificationService', buildAudioNotificationService).name
