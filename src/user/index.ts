import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { userEpics } from './metrics/read-epics'
import { buildUserMetricsService } from './metrics/user-metrics-service'
import { routerConfig } from './route-table'
import { updateProfileModal } from './store/update-profile'

const userModule = angular
  .module('app.user', ['ui.router'])
  .config(routerConfig)
  .factory('userMetricsService', buildUserMetricsService).name

export const userFeature = defineFeature({
  module: userModule,
  epics: [...updateProfileModal.epics.epics, ...userEpics],
  reducers: { userProfile: updateProfileModal.reducers.reducer },
})
