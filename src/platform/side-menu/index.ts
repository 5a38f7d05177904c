/*
 * Registers one shared menu service as `$sideMenu` and adds its type to the injectable names.
 */
import angular from 'angular'
import { SideMenu } from './side-menu'

export type { SideMenu }

declare module '~/platform/services' {
  interface Services {
    $sideMenu: SideMenu
  }
}

export const sideMenuModule = angular.module('side-menu', []).service('$sideMenu', SideMenu).name
