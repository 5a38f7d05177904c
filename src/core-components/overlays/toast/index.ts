import angular from 'angular'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { translationModule } from '~/platform/translation'
import { buildToastService } from './toast-service'

export { ToastMessageView as ToastMessage } from './toast-message'

export const toastModule = angular
  .module('app.components.toast-messages', [translationModule])
  .constant('TOAST_TYPES', TOAST_TYPES)
  .factory('$toast', buildToastService).name
