/*
 * Joins the member's routes, metrics service, epics and profile dialog state into one feature for
 * the store.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { userEpics } from './metrics/read-epics'
import { buildUserMetricsService } from './metrics/user-metrics-service'
import { routerConfig } from './route-table'
import { profileModal } from './store/update-profile'

const userModule = angular
  .module('app.user', ['ui.router'])
  .config(routerConfig)
  .factory('userMetricsService', buildUserMetricsService).name

/**
 * The key userProfile is the one under which the profile dialog reads isShowingModal from the
 * state.
 */
export const userFeature = defineFeature({
  module: userModule,
  epics: [...profileModal.epics.epics, ...userEpics],
  reducers: { userProfile: profileModal.reducers.reducer },
})
