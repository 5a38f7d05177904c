/*
 * Registers the pages on which a member picks an organization, a project or an asset, and joins
 * the state of their four lists into one slice. The lists are imported with the feature, while the
 * screens wait behind a dynamic import.
 */
import angular from 'angular'
import { navStates } from '~/app/navigation/state-names'
import { hostComponent, type PageData } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { defineSlice } from '~/state/define-slice'
import { defineFeature } from '~/state/feature'
import { reduxList as assetProjects } from './lists/asset-projects'
import { reduxList as assets } from './lists/assets'
import { reduxList as organizations } from './lists/organizations'
import { reduxList as projects } from './lists/projects'

/**
 * The component is named by a string inside a template, so the compiler does not notice a name
 * that no screen answers to. The organizations page is the one that leaves out what it is about.
 */
const page = (name: string, url: string, component: string, about?: PageData['about']) => ({
  name,
  url,
  data: { about },
  title: 'navigation.header.title',
  views: {
    appContent: { template: hostComponent(component, { className: 'AppNavigationLayout' }) },
  },
})

/**
 * The import is wrapped in a function, so the screens are fetched when it is called and not when
 * this module loads.
 */
const states = registerScreens(
  () => import('./screens'),
  page(navStates.orgsList, '/organizations', 'AppNavigationOrgs'),
  page(navStates.projectsList, '/projects', 'AppNavigationProjects', 'organization'),
  page(navStates.assetProjectsList, '/projects/assets', 'AppNavigationAssetProjects', 'project'),
  page(navStates.assetsList, '/assets', 'AppNavigationAssets', 'organization'),
)

const exploreModule = angular.module('app.explore', ['ui.router']).config(states).name

/** Where a member chooses what to work on. */
export const exploreFeature = defineFeature({
  module: exploreModule,
  ...defineSlice('appNavigation', [assetProjects, assets, organizations, projects]),
})
