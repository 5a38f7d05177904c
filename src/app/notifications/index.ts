/*
 * Registers both notification services with Angular and bundles the module with its epics, the
 * `system` reducer and the services to start.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { buildAudioNotificationService } from './audio/audio-notification-service'
import { epics } from './epics'
import { buildNotificationService } from './notification-service'
import { pushModule } from './push'
import { system } from './system-state'

/**
 * Ends in `.name`, so this is the module's name as a string and not the module object.
 */
const notificationsModule = angular
  .module('app.core-utilities.notifications', [pushModule])
  .factory('audioNotificationService', buildAudioNotificationService)
  .factory('NotificationService', buildNotificationService).name

export const notificationsFeature = defineFeature({
  module: notificationsModule,
  epics,
  reducers: { system },
  startUpServices: ['mobilePushService', 'NotificationService'],
})
