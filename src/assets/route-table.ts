/*
 * Declares the router states of the asset area. The abstract root puts a page outlet into the
 * app's content, and the home page and both tag pages name that outlet as their view. Screens are
 * given as functions that import them, so this table does not pull them in itself. The two tag
 * states point at each other by name.
 */
import { areaViews, assetsStates } from '~/app/navigation/state-names'
import {
  createManageTaggablesState,
  createManageTagState,
  loadScreens as loadTagScreens,
} from '~/data-tags/route-states'
import { registerScreens } from '~/platform/pages/screens'

/** The area of the current asset. */
export const routerConfig = registerScreens(
  () => import('./screens'),
  {
    name: assetsStates.assetsRoot,
    url: '/assets',
    abstract: true,
    data: { about: 'asset' },
    views: {
      appContent: {
        template: `<page-outlet name="${areaViews.asset}"></page-outlet>`,
        controller: 'AssetController',
      },
    },
  },
  {
    name: assetsStates.assetsHome,
    url: '/home',
    title: 'assets.home.header.label',
    views: {
      [areaViews.asset]: {
        // A function, unlike the root's plain string: the markup is not at hand in this table and
        // is taken from the argument.
        template: ({ assetHomePage }) => assetHomePage,
        controller: 'AssetHomeController',
        controllerAs: 'assetHome',
      },
    },
  },
)

/** The pages on which an asset gets its data tags, and its organization makes them. */
export const tagRouterConfig = registerScreens(
  loadTagScreens,
  createManageTaggablesState({
    name: assetsStates.assetsDataTagsTaggables,
    viewName: areaViews.asset,
    sourceName: assetsStates.assetsHome,
    manageName: assetsStates.assetsDataTagsManage,
  }),
  createManageTagState({
    name: assetsStates.assetsDataTagsManage,
    viewName: areaViews.asset,
    manageTaggablesName: assetsStates.assetsDataTagsTaggables,
  }),
)
