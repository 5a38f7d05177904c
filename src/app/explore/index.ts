import angular from 'angular'
import { navStates } from '~/app/navigation/state-names'
import { registerStates } from '~/platform/pages/page-state'
import { defineFeature } from '~/state/feature'
import { combineSlices } from '~/state/slices'
import { reduxList as organizations } from './lists/organizations'
import { NAV_ORGANIZATION_LIST_NAME } from './names'
import { AppNavigationOrgs } from './organizations'
import type { AppNavigationState } from './selectors'

const states = registerStates({
  name: navStates.orgsList,
  url: '/organizations',
  title: 'navigation.header.title',
  views: {
    appContent: { template: '<react-component name="AppNavigationOrgs"></react-component>' },
  },
})

const exploreModule = angular
  .module('app.explore', ['ui.router'])
  .constant('AppNavigationOrgs', AppNavigationOrgs)
  .config(states).name

/** Where a member chooses what to work on. */
export const exploreFeature = defineFeature({
  module: exploreModule,
  epics: organizations.epics.epics,
  reducers: {
    appNavigation: combineSlices<AppNavigationState>({
      [NAV_ORGANIZATION_LIST_NAME]: organizations.reducers.reducer,
    }),
  },
})
