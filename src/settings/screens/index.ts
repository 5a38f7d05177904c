import angular from 'angular'
import { pendingUploadItemModule } from '~/files/components/pending-upload-item'
import { componentDirective } from '~/platform/component-bridge'
import { AppSettingsController } from './app-settings-controller'
import { FileCacheController } from './file-cache-controller'
import { PendingUploadsController } from './pending-uploads-controller'
import { SettingsViewUploadsHeader } from './uploads-header'
import './app-settings.css'

export { default as settingsPage } from './app-settings.html?raw'
export { default as fileCachePage } from './file-cache.html?raw'
export { default as pendingUploadsPage } from './pending-uploads.html?raw'

export const screens = angular
  .module('app.settings.screens', [pendingUploadItemModule])
  .controller('AppSettingsController', AppSettingsController)
  .controller('FileCacheController', FileCacheController)
  .controller('PendingUploadsController', PendingUploadsController)
  .directive(
    'settingsViewUploadsHeader',
    componentDirective(SettingsViewUploadsHeader, ['onClickRetry']),
  ).name
