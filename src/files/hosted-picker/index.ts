/*
 * Registers the FileStack provider and its notification service with Angular, and hands the
 * provider its key and container in a config block, which runs before any service can be injected.
 */
import angular from 'angular'
import { FILESTACK_API_KEY, FILESTACK_STORE } from '~/core-utilities/constants'
import { FileStackProvider } from './file-stack'
import { buildFileStackNotificationsService } from './picker-notes'

const configure = (provider: FileStackProvider) => {
  provider.apiKey(FILESTACK_API_KEY)
  provider.storeContainer(FILESTACK_STORE)
}
configure.$inject = ['FileStackProvider']

export const hostedPickerModule = angular
  .module('app.files.hosted-picker', [])
  .factory('FileStackNotificationsService', buildFileStackNotificationsService)
  .provider('FileStack', FileStackProvider)
  .config(configure).name
