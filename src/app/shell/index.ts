/*
 * Puts the shell together as one feature. The abstract route `/app` loads its template with the
 * screens and resolves `currentUser`, which `MainMenuController` takes by that name; the module
 * adds the model, the outer controller and the start-up steps.
 */
import angular from 'angular'
import { buildAppModel } from '~/app/model/app-model'
import { choices } from '~/app/model/choices'
import { userPrefs } from '~/app/model/last-accessed'
import { model } from '~/app/model/reducers'
import { modelServicesModule } from '~/app/model/services'
import { answerBackButton } from '~/app/navigation/back-button'
import { APP_ROOT_STATE } from '~/app/navigation/state-names'
import { withCurrentUser } from '~/auth/guards'
import { ROOT_VIEW } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { sideMenuModule } from '~/platform/side-menu'
import { defineFeature } from '~/state/feature'
import { AppController } from './app-controller'
import { epics } from './epics'
import { leadAstrayHome } from './fallback-route'
import { fetchAheadWhenSignedIn } from './fetch-ahead-when-signed-in'

/** The frame around every screen of a signed-in member. */
const frame = registerScreens(() => import('./screens'), {
  name: APP_ROOT_STATE,
  url: '/app',
  abstract: true,
  views: {
    [ROOT_VIEW]: { template: ({ appShell }) => appShell, controller: 'MainMenuController' },
  },
  resolve: { currentUser: withCurrentUser() },
})

/**
 * AngularJS runs the `config` block before the `run` blocks, so the frame's route is registered
 * before the router's fallback is set. The closing `.name` makes this a string, not the module
 * object.
 */
const shellModule = angular
  .module('app.app', ['ui.router', sideMenuModule, modelServicesModule])
  .config(frame)
  .factory('$model', buildAppModel)
  .controller('AppController', AppController)
  .run(leadAstrayHome)
  .run(answerBackButton)
  .run(fetchAheadWhenSignedIn).name

export const shellFeature = defineFeature({
  module: shellModule,
  epics,
  reducers: { choices, model, userPrefs },
})
