/*
 * Registers the `$popup` service in a module that builds on the toasts, and gathers the ready-made
 * questions for import from one place.
 */
import angular from 'angular'
import { toastModule } from '~/core-components/overlays/toast'
import { buildPopupService } from './popup-service'

export { confirmByWord } from './confirm-by-word'
export { confirmDeletion } from './confirm-deletion'
export { confirmLoss } from './confirm-loss'
export { LOSS } from './popup-options'
export type { PopupService } from './popup-service'

export const popupModule = angular
  .module('app.components.popup', [toastModule])
  .factory('$popup', buildPopupService).name
