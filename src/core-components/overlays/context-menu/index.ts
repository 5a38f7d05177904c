/*
 * Gathers the context menu into one AngularJS module and passes on the functions and types that
 * other code imports. The router module is among its dependencies because the menu service injects
 * $transitions to close menus when the page changes.
 */
import angular from 'angular'
import { translationModule } from '~/platform/translation'
import { buildContextMenuService } from './context-menu-service'
import { onContext } from './on-context'

export type { MenuEntry, PendingActions } from './context-menu-service'
export { menuEntry, showRecordMenu, whenLocked } from './menu-entries'
export type { ContextAction } from './menu-texts'
export {
  epics,
  showContextMenu,
  showContextMenuByPermission,
} from './store'

declare module '~/platform/services' {
  interface Services {
    /** Menus for several items at once: a name without a service so far. */
    $contextMulti: null
  }
}

class ContextMultiController {
  static $inject = ['$scope']
  readonly count = 0

  constructor($scope: angular.IScope) {
    // Templates reach the controller as "selection"; its count stays 0 and its openContextMenu
    // does nothing.
    Object.assign($scope, { selection: this })
  }

  openContextMenu() {}
}

export const contextMenuModule = angular
  .module('app.components.context-menu', ['ui.router', translationModule])
  .factory('$contextMenu', buildContextMenuService)
  .factory('$contextMulti', () => null)
  .controller('ContextMultiController', ContextMultiController)
  .directive('onContext', onContext).name
