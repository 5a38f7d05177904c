import angular from 'angular'
import { LANDING_VIEW } from '~/core-utilities/constants'
import { registerStates } from '~/platform/pages/page-state'
import type { Epic } from '~/state/epics/epic'
import { UserHomeView } from './components/user-home-view'
import userHomePage from './screens/user-home.html?raw'

export const epics: readonly Epic[] = []
export const userReducers = {}

const states = registerStates({
  name: LANDING_VIEW,
  url: '/home',
  title: 'user.views.home.label',
  views: { appContent: { template: userHomePage } },
})

export const userModule = angular
  .module('app.user', ['ui.router'])
  .constant('UserHomeView', UserHomeView)
  .config(states).name
