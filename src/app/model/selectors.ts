/*
 * Reads the current records and their live counterparts out of the root state. Organization,
 * project, asset and asset project come back only while their id is the one that the choices show,
 * and as null otherwise. The live selectors go to the `observables` part of the same model
 * instead, and the last group takes `item` from there without comparing ids.
 */
import { getId } from '~/core-utilities/links'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import { getShownId } from './choices'
import type { LiveItemName, ModelRecords, ModelState } from './model-state'

export const getModelState = ({ model }: RootState) => model

const select =
  <Name extends keyof ModelRecords>(name: Name) =>
  ({ model }: RootState) =>
    model[name]

/** From the choice of another record on there is none, until that one has come: nobody works on the former. */
const selectShown =
  <Name extends LiveItemName>(name: Name) =>
  (state: RootState): ModelState[Name] => {
    const record = state.model[name]
    // The test for a record comes first, so an empty slot ends in null as well and never reaches
    // the comparison.
    return record && getId(record) === getShownId(state, name) ? record : null
  }

export const getUser = select('user')
export const getOrganization = selectShown('organization')
/**
 * Taken as stored: no shown id is compared here, unlike for the organization above.
 */
export const getOrgProfile = select('orgProfile')
export const getProject = selectShown('project')
export const getAsset = selectShown('asset')
export const getAssetProject = selectShown('assetProject')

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
