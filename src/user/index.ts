import angular from 'angular'
import { userStates } from '~/app/navigation/state-names'
import { registerStates } from '~/platform/pages/page-state'
import { defineFeature } from '~/state/feature'
import { UserViewHome } from './components/user-view-home'
import homePage from './screens/user-view-home.html?raw'

const states = registerStates({
  name: userStates.home,
  url: '/home',
  title: 'user.views.home.label',
  views: { appContent: { template: homePage } },
})

const userModule = angular
  .module('app.user', ['ui.router'])
  .constant('UserViewHome', UserViewHome)
  .config(states).name

export const userFeature = defineFeature({ module: userModule })
