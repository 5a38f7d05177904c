import angular from 'angular'
import { navStates } from '~/app/navigation/state-names'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { defineFeature } from '~/state/feature'
import { combineSlices } from '~/state/slices'
import { onNoOrganization, onNothingChosen } from './choose-first'
import { onProjectDeleted } from './leave-deleted'
import { reduxList as assetProjects } from './lists/asset-projects'
import { reduxList as assets } from './lists/assets'
import { reduxList as organizations } from './lists/organizations'
import { reduxList as projects } from './lists/projects'
import {
  NAV_ASSET_LIST_NAME,
  NAV_ASSET_PROJECT_LIST_NAME,
  NAV_ORGANIZATION_LIST_NAME,
  NAV_PROJECT_LIST_NAME,
} from './names'
import type { AppNavigationState } from './selectors'

const page = (name: string, url: string, component: string) => ({
  name,
  url,
  title: 'navigation.header.title',
  views: {
    appContent: { template: hostComponent(component, { className: 'AppNavigationLayout' }) },
  },
})

const states = registerScreens(
  () => import('./screens'),
  page(navStates.orgsList, '/organizations', 'AppNavigationOrgs'),
  page(navStates.projectsList, '/projects', 'AppNavigationProjects'),
  page(navStates.assetProjectsList, '/projects/assets', 'AppNavigationAssetProjects'),
  page(navStates.assetsList, '/assets', 'AppNavigationAssets'),
)

const exploreModule = angular.module('app.explore', ['ui.router']).config(states).name

/** Where a member chooses what to work on. */
export const exploreFeature = defineFeature({
  module: exploreModule,
  epics: [
    ...[assetProjects, assets, organizations, projects].flatMap(({ epics }) => epics.epics),
    onProjectDeleted,
    onNothingChosen,
    onNoOrganization,
  ],
  reducers: {
    appNavigation: combineSlices<AppNavigationState>({
      [NAV_ASSET_PROJECT_LIST_NAME]: assetProjects.reducers.reducer,
      [NAV_ASSET_LIST_NAME]: assets.reducers.reducer,
      [NAV_ORGANIZATION_LIST_NAME]: organizations.reducers.reducer,
      [NAV_PROJECT_LIST_NAME]: projects.reducers.reducer,
    }),
  },
})
