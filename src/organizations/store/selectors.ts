import { CREATE_ORG_NAME, UPDATE_ORG_NAME } from '~/organizations/names'
import type { OrgRecord } from '~/organizations/org-record'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'

export interface OrgState {
  [CREATE_ORG_NAME]: ReduxRequestState
  [UPDATE_ORG_NAME]: RequestModalState<{ model: OrgRecord }>
}

declare module '~/state/root-state' {
  interface RootState {
    org: OrgState
  }
}

export const getState = ({ org }: RootState) => org
export const getCreateOrg = (rootState: RootState) => getState(rootState)[CREATE_ORG_NAME]
export const getUpdateOrg = (rootState: RootState) => getState(rootState)[UPDATE_ORG_NAME]
