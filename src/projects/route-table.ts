/*
 * Declares the pages of the projects area and passes them in groups to registerScreens, whose
 * results the projects module runs as config. An abstract root fills the app's content with an
 * outlet, and the project pages name that outlet in their views; the asset pages aim at the outlet
 * of the asset area instead. A page has either a controller of its own or, through storePage, just
 * a component.
 */
import { areaViews, assetProjectStates, projectStates } from '~/app/navigation/state-names'
import { hostComponent } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'

/**
 * Wrapped in a function so that the import starts when it is called, not when the routes are
 * declared; repeated calls yield the same module.
 */
const load = () => import('./screens')

/**
 * Shared by the pages that storePage makes; the asset list sets 'full-height' instead.
 */
const className = 'ProjectLayout'
/** A page that takes all it shows from the store. */
const storePage = (component: string) => ({
  template: hostComponent(component, { className }),
  cache: false,
})

/** The area of the current project. */
export const routerConfig = registerScreens(
  load,
  {
    name: projectStates.projectsRoot,
    url: '/projects',
    abstract: true,
    data: { about: 'project' },
    views: {
      appContent: {
        template: `<page-outlet name="${areaViews.project}"></page-outlet>`,
        controller: 'ProjectController',
      },
    },
  },
  {
    name: projectStates.projectsAssetProjectsList,
    url: '/assets-list',
    title: 'projects.views.assets.title',
    views: {
      [areaViews.project]: {
        template: hostComponent('ProjectViewAssets', {
          props: 'assetProjectsList.listProps',
          className: 'full-height',
        }),
        controller: 'ProjectsAssetProjectsListController',
        controllerAs: 'assetProjectsList',
        cache: false,
      },
    },
  },
  {
    name: projectStates.projectsManageAssets,
    url: '/manage-assets',
    title: 'projects.assets.manage.header.label',
    views: {
      [areaViews.project]: {
        // Picks a ready template from the object it is called with, where the asset list builds
        // its own with hostComponent.
        template: ({ manageAssetsPage }) => manageAssetsPage,
        controller: 'ProjectsManageAssetsController',
        controllerAs: 'manageAssets',
        cache: false,
      },
    },
  },
)

/** What a project does for the current asset, in the area of the asset. */
export const routerAssetProjectProvider = registerScreens(
  load,
  {
    name: assetProjectStates.activityFeed,
    url: '/activity-feed',
    title: 'projects.views.activity.title',
    data: { about: 'assetProject' },
    views: { [areaViews.asset]: storePage('AssetProjectViewActivity') },
  },
  {
    name: assetProjectStates.timerLog,
    url: '/timer-log',
    title: 'projects.views.timer.title',
    data: { about: 'assetProject' },
    views: { [areaViews.asset]: storePage('AssetProjectViewTimerLog') },
  },
)

/**
 * The urls repeat those of the asset pages above; the state names, outlet and components differ.
 */
export const routerProjectProvider = registerScreens(
  load,
  {
    name: projectStates.activityFeed,
    url: '/activity-feed',
    title: 'projects.views.activity.title',
    views: { [areaViews.project]: storePage('ProjectViewActivity') },
  },
  {
    name: projectStates.timerLog,
    url: '/timer-log',
    title: 'projects.views.timer.title',
    views: { [areaViews.project]: storePage('ProjectViewTimerLog') },
  },
)
