import type { OrgRecord } from '~/organizations/org-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { NAV_ORGANIZATION_LIST_NAME } from './names'

export interface AppNavigationState {
  [NAV_ORGANIZATION_LIST_NAME]: ReduxObservableListState<OrgRecord>
}

declare module '~/state/root-state' {
  interface RootState {
    appNavigation: AppNavigationState
  }
}

export const getState = ({ appNavigation }: RootState) => appNavigation
export const getNavOrganizations = (rootState: RootState) =>
  getState(rootState)[NAV_ORGANIZATION_LIST_NAME]
