/*
 * Finds the state of the organization requests within the root state.
 */
import type { OrgRecord } from '~/organizations/org-record'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'

/**
 * Declared here by merging, so the root state needn't know this slice.
 */
declare module '~/state/root-state' {
  interface RootState {
    org: object
  }
}

export const getState = ({ org }: RootState) => org

const part = partsOf(getState)

/**
 * The request builder spreads this selector, so its own properties matter too.
 */
export const getCreateOrg = part<ReduxRequestState>('createOrg')
export const getUpdateOrg = part<RequestModalState<{ model: OrgRecord }>>('updateOrg')
