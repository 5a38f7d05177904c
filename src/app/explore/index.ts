import angular from 'angular'
import { navStates } from '~/app/navigation/state-names'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { defineFeature } from '~/state/feature'
import { combineSlices } from '~/state/slices'
import { reduxList as organizations } from './lists/organizations'
import { NAV_ORGANIZATION_LIST_NAME } from './names'
import type { AppNavigationState } from './selectors'

const states = registerScreens(() => import('./screens'), {
  name: navStates.orgsList,
  url: '/organizations',
  title: 'navigation.header.title',
  views: {
    appContent: { template: hostComponent('AppNavigationOrgs') },
  },
})

const exploreModule = angular.module('app.explore', ['ui.router']).config(states).name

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
