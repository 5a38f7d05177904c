/*
 * Puts the `$modal` service and the title bar directive into one AngularJS module, and exports its
 * name, which is what other modules list as a dependency.
 */
import angular from 'angular'
import { buildModalService } from './modal-service'

/** `<modal-close-header header="{{title}}">` draws the title bar of a dialog. */
const modalCloseHeader = (): angular.IDirective => ({
  restrict: 'E',
  scope: { header: '@', close: '&' },
  template: '<div class="ModalHeader">{{header}}</div>',
})

export const legacyModalsModule = angular
  .module('app.components.modals', ['ui.router'])
  .factory('$modal', buildModalService)
  .directive('modalCloseHeader', modalCloseHeader).name
