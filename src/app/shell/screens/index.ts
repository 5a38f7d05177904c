/*
 * Gathers the parts of the app's shell into one AngularJS module. `MainMenu` reaches the templates
 * as a directive made by `componentDirective`, while the header and the offline notice are
 * registered as constants to be injected. Importing this also loads the shell's stylesheet, and
 * the shell's template is passed on as raw text.
 */
import angular from 'angular'
import { FrameHeader } from '~/app/shell/frame-header'
import { MainMenuController } from '~/app/shell/main-menu-controller'
import { MainMenu } from '~/app/shell/menu/main-menu'
import { OfflineNotice } from '~/app/shell/offline-notice'
import { pageComponentsModule } from '~/core-components/page-components'
import { domainDirectivesModule } from '~/domain/directives'
import { filePicturesModule } from '~/files/components'
import { hostedPickerModule } from '~/files/hosted-picker'
import { componentDirective } from '~/platform/component-bridge'
import { sideMenuElementsModule } from '~/platform/side-menu/side-menu-elements'
import '~/app/shell/app-shell.css'

export { default as appShell } from '~/app/shell/app-shell.html?raw'

/**
 * Holds the module's name, not the module, since AngularJS lists dependencies by name. The props
 * named for `mainMenu` are the same five as in the menu's `OuterProps`, so the two lists have to
 * change together.
 */
export const screens = angular
  .module('app.app.screens', [
    domainDirectivesModule,
    filePicturesModule,
    hostedPickerModule,
    pageComponentsModule,
    sideMenuElementsModule,
  ])
  .constant('FrameHeader', FrameHeader)
  .constant('OfflineNotice', OfflineNotice)
  .controller('MainMenuController', MainMenuController)
  // For templates that ask for a controller and need none.
  .controller('DummyController', class {})
  .directive(
    'mainMenu',
    componentDirective(MainMenu, [
      'onCloseMenu',
      'permissions',
      'unseenPriority',
      'unseenChat',
      'waitingWork',
    ]),
  ).name
