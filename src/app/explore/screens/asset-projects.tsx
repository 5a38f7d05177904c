import { reduxList } from '~/app/explore/lists/asset-projects'
import { buildProjectNavigationOptions } from '~/app/explore/options/project-options'
import { stateGoForward } from '~/app/navigation/router-actions'
import {
  assetProjectStates,
  assetsStates,
  navStates,
  projectStates,
} from '~/app/navigation/state-names'
import { AssetList } from '~/assets/components/asset-list'
import { Button } from '~/core-components/buttons/button'
import { I18nMessage } from '~/core-utilities/i18n'
import { filterModalOptions } from '~/projects/components/status-filter'
import type { AssetProjectRecord } from '~/projects/project-record'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildOpenAsset } from './asset-handlers'
import { buildChoiceScreen } from './choice-screen'

const getAssetId = ({ asset }: AssetProjectRecord) => asset?.id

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
  buildOptions: (dispatch) => buildProjectNavigationOptions({ dispatch, selectFirst: false }),
  buildHandlers: (dispatch) => ({
    onNavToOverview: buildOpenAsset(dispatch, assetsStates.assetsHome, getAssetId),
    onNavToTasks: buildOpenAsset(dispatch, assetProjectStates.tasks, getAssetId),
    onNavToManageAssets: () =>
      void dispatch(stateGoForward({ state: projectStates.projectsManageAssets })),
  }),
  renderButtons: ({ onNavToManageAssets }) => (
    <Button
      className="button"
      label={<I18nMessage message="projects.home.context.assets.manage.label" />}
      onClick={onNavToManageAssets}
    />
  ),
  renderList: ({ list, mode }, { onNavToOverview, onNavToTasks }) => (
    <AssetList
      list={list}
      mode={mode}
      onNavToOverview={onNavToOverview}
      onNavToTasks={onNavToTasks}
    />
  ),
})
