import { defineCustomElement as defineMenu } from '@ionic/core/components/ion-menu.js'
import { defineCustomElement as defineSplitPane } from '@ionic/core/components/ion-split-pane.js'
import angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable } from '~/platform/services'
import { sideMenuModule } from '.'

/** The kit's element takes its place among the app's overlays, and goes with its scope. */
const ionMenu = injectable(
  ['$sideMenu', '$transitions'],
  ($sideMenu, $transitions): angular.IDirective => ({
    restrict: 'E',
    link(scope, element) {
      defineMenu()
      defineSplitPane()
      $sideMenu.follow(element[0] as HTMLIonMenuElement)
      // The browser's way back leads away under an open menu.
      const stopWatching = $transitions.onStart({}, () => void $sideMenu.close())
      scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
        stopWatching()
        $sideMenu.letGo()
      })
    },
  }),
)

/** Until then the next page is a fresh start, and appears under the closing menu without moving. */
const CHOICE_TIME = 300

/** `<ion-menu bind-menu-close="vm.onClose = $closeMenu">` hands out what closes the menu. */
const bindMenuClose = injectable(
  ['$sideMenu', '$viewSwitcher'],
  ($sideMenu, $viewSwitcher): angular.IDirective => ({
    restrict: 'AC',
    link(scope, element, attrs) {
      const $closeMenu = () => {
        if (!element[0]?.closest('ion-menu')) return
        $viewSwitcher.nextViewOptions({
          disableAnimate: true,
          historyRoot: true,
          expire: CHOICE_TIME,
        })
        $sideMenu.close()
      }
      scope.$eval(attrs.bindMenuClose, { $closeMenu })
    },
  }),
)

/** What the frame around the pages is built of: no part of the sign-in page. */
export const sideMenuElementsModule = angular
  .module('side-menu.elements', [sideMenuModule, 'page-outlet'])
  .directive('ionMenu', ionMenu)
  .directive('bindMenuClose', bindMenuClose).name
