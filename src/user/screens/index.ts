/*
 * Registers the three page components as AngularJS values, under the same names the route
 * templates use, so a rename must touch both. It exports the module's name, a string, not the
 * module.
 */
import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import { taskElementsModule } from '~/tasks/task-elements'
import { UserViewActivity } from '~/user/components/user-view-activity'
import { UserViewChannels } from '~/user/components/user-view-channels'
import { UserViewHome } from '~/user/components/user-view-home'

export const screens = angular
  .module('app.user.screens', [feedElementsModule, taskElementsModule])
  .value('UserViewActivity', UserViewActivity)
  .value('UserViewChannels', UserViewChannels)
  .value('UserViewHome', UserViewHome).name
