/*
 * Gathers the settings pages for AngularJS: controllers are registered under the names that
 * templates use, React components are wrapped as directives, and the templates are exported as raw
 * strings.
 */
import angular from 'angular'
import { pendingUploadItemModule } from '~/files/components/pending-upload-item'
import { componentDirective } from '~/platform/component-bridge'
import { AppSettingsController } from './app-settings-controller'
import { FileCacheController } from './file-cache-controller'
import { PasswordChange } from './password-change'
import { PendingUploadsController } from './pending-uploads-controller'
import { SettingsSlider } from './settings-slider'
import { SettingsViewUploadsHeader } from './uploads-header'
import './app-settings.css'

export { default as settingsPage } from './app-settings.html?raw'
export { default as fileCachePage } from './file-cache.html?raw'
export { default as pendingUploadsPage } from './pending-uploads.html?raw'

/**
 * The chain ends in `.name`, so this is the module's name, which is what another module lists as
 * its dependency. The arrays name the props of each component and have to keep step with them;
 * `PasswordChange` lists none, since it draws on the store.
 */
export const screens = angular
  .module('app.settings.screens', [pendingUploadItemModule])
  .controller('AppSettingsController', AppSettingsController)
  .controller('FileCacheController', FileCacheController)
  .controller('PendingUploadsController', PendingUploadsController)
  .directive('passwordChange', componentDirective(PasswordChange, []))
  .directive(
    'settingsSlider',
    componentDirective(SettingsSlider, ['label', 'value', 'start', 'onSlide']),
  )
  .directive(
    'settingsViewUploadsHeader',
    componentDirective(SettingsViewUploadsHeader, ['onClickRetry']),
  ).name
