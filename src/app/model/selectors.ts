import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { LiveItemName, ModelRecords, ModelState } from './model-state'

export const getModelState = ({ model }: RootState) => model

const select =
  <Name extends keyof ModelRecords>(name: Name) =>
  ({ model }: RootState) =>
    model[name]

export const getUser = select('user')
export const getOrganization = select('organization')
export const getOrgProfile = select('orgProfile')
export const getProject = select('project')
export const getAsset = select('asset')
export const getAssetProject = select('assetProject')

const live = partsOf((state) => getModelState(state).observables)
const selectLive = <Name extends LiveItemName>(name: Name) =>
  live<ModelState['observables'][Name]>(name)

export const getOrganizationReduxItem = selectLive('organization')
export const getOrgProfileReduxItem = selectLive('orgProfile')
export const getProjectReduxItem = selectLive('project')
export const getAssetReduxItem = selectLive('asset')
export const getAssetProjectReduxItem = selectLive('assetProject')

// The records as the REST API gives them; there is none before the first has loaded.
export const getOrganizationModel = (state: RootState) => getOrganizationReduxItem(state).item
export const getProjectModel = (state: RootState) => getProjectReduxItem(state).item
export const getAssetModel = (state: RootState) => getAssetReduxItem(state).item
export const getAssetProjectModel = (state: RootState) => getAssetProjectReduxItem(state).item
