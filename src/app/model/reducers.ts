/*
 * Builds the reducer of the model, with one slice for each current record and `observables` for
 * the live items. A record slice changes only on the actions given to `holds`, while the live
 * items bring reducers of their own. The two sides can thus name different records while one is
 * loading.
 */
import type { ActionSource, ReduxAction } from '~/state/action'
import { combineSlices } from '~/state/slices'
import {
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationProfileToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  assignUserProfileToModel,
  assignUserToModel,
  updateOrganizationInModel,
} from './actions'
import {
  assetProjectReduxItem,
  assetReduxItem,
  organizationReduxItem,
  orgProfileReduxItem,
  projectReduxItem,
} from './live-items'
import type { ModelRecords, ModelState } from './model-state'

/** Holds the very instance that was assigned last. */
const holds = <Name extends keyof ModelRecords>(name: Name, ...creators: ActionSource[]) => {
  type Held = ModelRecords[Name] | null
  const types = creators.map(({ TYPE }) => TYPE)
  // The payload must carry the record under the slice's own name. Null is taken over like any
  // value and clears the slice; other actions leave the state as it is.
  return (state: Held = null, { type, payload }: ReduxAction): Held =>
    types.includes(type) ? (payload as Record<Name, Held>)[name] : state
}

const observables = combineSlices<ModelState['observables']>({
  assetProject: assetProjectReduxItem.reducers.reducer,
  asset: assetReduxItem.reducers.reducer,
  organization: organizationReduxItem.reducers.reducer,
  orgProfile: orgProfileReduxItem.reducers.reducer,
  project: projectReduxItem.reducers.reducer,
})

/**
 * Two actions replace the organization, and both must carry it under `organization`.
 */
export const model = combineSlices<ModelState>({
  asset: holds('asset', assignAssetToModel),
  assetProject: holds('assetProject', assignAssetProjectToModel),
  organization: holds('organization', assignOrganizationToModel, updateOrganizationInModel),
  orgProfile: holds('orgProfile', assignOrganizationProfileToModel),
  project: holds('project', assignProjectToModel),
  user: holds('user', assignUserToModel),
  userProfile: holds('userProfile', assignUserProfileToModel),
  observables,
})
