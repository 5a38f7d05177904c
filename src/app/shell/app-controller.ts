import type angular from 'angular'
import type { SideMenu } from '~/platform/side-menu'

/** Around the whole app: page templates open and close the side menu by `toggleLeft()`. */
export class AppController {
  static readonly $inject = ['$scope', '$sideMenu']

  constructor($scope: angular.IScope, $sideMenu: SideMenu) {
    Object.assign($scope, { toggleLeft: () => $sideMenu.toggle() })
  }
}
