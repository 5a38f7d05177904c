import angular from 'angular'
import { UserViewHome } from '~/user/components/user-view-home'

export const screens = angular
  .module('app.user.screens', [])
  .value('UserViewHome', UserViewHome).name
