import angular from 'angular'
import { withCurrentUser } from '~/auth/guards'
import { ROOT_VIEW, registerStates } from '~/platform/pages/page-state'
import appShell from './app-shell.html?raw'

/** The frame around every screen of a signed-in member. */
const frame = registerStates({
  name: 'app',
  url: '/app',
  abstract: true,
  views: { [ROOT_VIEW]: { template: appShell } },
  resolve: { currentUser: withCurrentUser() },
})

export const shellModule = angular.module('app.app', ['ui.router']).config(frame).name
