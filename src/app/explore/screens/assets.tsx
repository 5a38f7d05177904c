/*
 * Configures the generic choice screen for the assets of an organization. A tapped row selects its
 * asset and then enters the asset's home; the header menu offers the ways into the organization
 * around it.
 */
import { reduxList } from '~/app/explore/lists/assets'
import { buildOrganizationNavigationOptions } from '~/app/explore/options/organization-options'
import { assetsStates, navStates } from '~/app/navigation/state-names'
import type { AssetRecord } from '~/assets/asset-record'
import { AssetList } from '~/assets/components/asset-list'
import { CreateAssetButton } from '~/assets/components/create-asset-button'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { buildOpenAsset } from './asset-handlers'
import { buildChoiceScreen } from './choice-screen'

/** The assets of the current organization: choosing one leads to its home. */
export const AppNavigationAssets = buildChoiceScreen({
  reduxList,
  componentOptions: applyDefaultReduxListComponentOptions(reduxList.options),
  parent: 'organization',
  parentList: navStates.orgsList,
  title: 'assets.nav.banner.title',
  description: 'assets.nav.banner.description',
  buildOptions: (dispatch) => buildOrganizationNavigationOptions({ dispatch, selectFirst: false }),
  // A row here is the asset itself, so it is wrapped under the asset key, where buildOpenAsset
  // looks for it. Without the wrapping nothing would be selected or opened.
  buildHandlers: (dispatch) => ({
    onNavToOverview: buildOpenAsset(dispatch, assetsStates.assetsHome, (asset: AssetRecord) => ({
      asset,
    })),
  }),
  renderButtons: () => <CreateAssetButton />,
  renderList: ({ list, mode }, handlers) => (
    <AssetList
      {...handlers}
      list={list}
      mode={mode}
      noDataHint="assets.none.message"
      noDataStep={<CreateAssetButton />}
    />
  ),
})
