/*
 * Configures the generic choice screen for the assets of a project. A tap on a row selects the
 * asset together with its asset project and then enters either the asset's home or its tasks,
 * while the header menu acts on the project itself.
 */
import { reduxList } from '~/app/explore/lists/asset-projects'
import { buildProjectNavigationOptions } from '~/app/explore/options/project-options'
import { assetProjectStates, assetsStates, navStates } from '~/app/navigation/state-names'
import { AssetList } from '~/assets/components/asset-list'
import { ManageAssetsButton } from '~/projects/components/manage-assets-button'
import { filterModalOptions } from '~/projects/components/status-filter'
import type { AssetProjectRecord } from '~/projects/project-record'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildOpenAsset } from './asset-handlers'
import { buildChoiceScreen } from './choice-screen'

/**
 * Both records go along with the selection, so the next page has something to show before they
 * load. A row whose asset is empty leads nowhere, because buildOpenAsset stops before dispatching.
 */
const readRow = (assetProject: AssetProjectRecord) => ({ asset: assetProject.asset, assetProject })

/** The assets of the current project: choosing one leads to its tasks in the project. */
export const AppNavigationAssetProjects = buildChoiceScreen({
  reduxList,
  componentOptions: applyDefaultReduxListComponentOptions(reduxList.options, {
    filterModalOptions,
  }),
  parent: 'project',
  parentList: navStates.projectsList,
  title: 'assets.nav.banner.title',
  description: 'projects.assets.nav.banner.description',
  // This menu belongs to the parent project, which is current already, so it needs no selection
  // first.
  buildOptions: (dispatch) => buildProjectNavigationOptions({ dispatch, selectFirst: false }),
  buildHandlers: (dispatch) => ({
    onNavToOverview: buildOpenAsset(dispatch, assetsStates.assetsHome, readRow),
    onNavToTasks: buildOpenAsset(dispatch, assetProjectStates.tasks, readRow),
  }),
  renderButtons: () => <ManageAssetsButton />,
  renderList: ({ list, mode }, { onNavToOverview, onNavToTasks }) => (
    <AssetList
      list={list}
      mode={mode}
      onNavToOverview={onNavToOverview}
      onNavToTasks={onNavToTasks}
      noDataHint="projects.assets.none.message"
      noDataStep={<ManageAssetsButton />}
    />
  ),
})
