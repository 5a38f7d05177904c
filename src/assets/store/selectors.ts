/*
 * Says where each part of the asset state lies and what type it has. The dialogs, the list and the
 * requests spread these selectors into their options, so reading and storing share one name.
 */
import type { AssetRecord } from '~/assets/asset-record'
import type { AssetProjectRecord } from '~/projects/project-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { StatusFilter } from '~/tasks/remove-by-status'

/**
 * Merges the key into the application's state type. It is only an `object` here; the selectors
 * below add the type of each part.
 */
declare module '~/state/root-state' {
  interface RootState {
    assets: object
  }
}

type ProjectsState = ReduxObservableListState<AssetProjectRecord, StatusFilter>

export const getState = ({ assets }: RootState) => assets

const part = partsOf(getState)

/**
 * The state type is given by hand, since nothing in `assets: object` lets it be inferred.
 */
export const getCreateAsset = part<RequestModalState<object>>('createAsset')
export const getUpdateAsset = part<RequestModalState<{ model: AssetRecord }>>('updateAsset')
export const getDeleteAsset = part<ReduxRequestState>('deleteAsset')
export const getAssetsProjectsList = part<ProjectsState>('assetsProjectsList')
