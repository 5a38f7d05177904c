import angular from 'angular'
import { buildAppModel } from '~/app/model/app-model'
import { model } from '~/app/model/reducers'
import { answerBackButton } from '~/app/navigation/back-button'
import { injectHasPage } from '~/app/navigation/has-page'
import { APP_ROOT_STATE } from '~/app/navigation/state-names'
import { withCurrentUser } from '~/auth/guards'
import { componentDirective } from '~/platform/component-bridge'
import { ROOT_VIEW, registerStates } from '~/platform/pages/page-state'
import { sideMenuModule } from '~/platform/side-menu'
import { defineFeature } from '~/state/feature'
import { AppController } from './app-controller'
import appShell from './app-shell.html?raw'
import { epics } from './epics'
import './app-shell.css'
import { leadAstrayHome } from './fallback-route'
import { fetchAheadWhenSignedIn } from './fetch-ahead-when-signed-in'
import { FrameHeader } from './frame-header'
import { MainMenuController } from './main-menu-controller'
import { MainMenu } from './menu/main-menu'
import { OfflineNotice } from './offline-notice'

/** The frame around every screen of a signed-in member. */
const frame = registerStates({
  name: APP_ROOT_STATE,
  url: '/app',
  abstract: true,
  views: { [ROOT_VIEW]: { template: appShell, controller: 'MainMenuController' } },
  resolve: { currentUser: withCurrentUser() },
})

const shellModule = angular
  .module('app.app', ['ui.router', sideMenuModule])
  .config(frame)
  .factory('$model', buildAppModel)
  .constant('FrameHeader', FrameHeader)
  .constant('OfflineNotice', OfflineNotice)
  .controller('AppController', AppController)
  .controller('MainMenuController', MainMenuController)
  .directive(
    'mainMenu',
    componentDirective(MainMenu, ['onCloseMenu', 'permissions', 'unseenPriority', 'unseenChat']),
  )
  .run(injectHasPage)
  .run(leadAstrayHome)
  .run(answerBackButton)
  .run(fetchAheadWhenSignedIn).name

export const shellFeature = defineFeature({ module: shellModule, epics, reducers: { model } })
