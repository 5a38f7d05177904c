import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { routerConfig } from './route-table'
import { updateProfileModal } from './store/update-profile'

const userModule = angular.module('app.user', ['ui.router']).config(routerConfig).name

export const userFeature = defineFeature({
  module: userModule,
  epics: updateProfileModal.epics.epics,
  reducers: { userProfile: updateProfileModal.reducers.reducer },
})
