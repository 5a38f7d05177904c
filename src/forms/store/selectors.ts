import type { FormRecord } from '~/forms/form-record'
import type {
  FORM_EXPORT_REQ_NAME,
  FORM_LIST_NAME,
  UPDATE_SINGLE_FORM_RESPONSE_NAME,
} from '~/forms/names'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { FormExportState } from './form-export'

export interface FormsState {
  [FORM_LIST_NAME]: ReduxObservableListState<FormRecord>
  [UPDATE_SINGLE_FORM_RESPONSE_NAME]: ReduxRequestState
  [FORM_EXPORT_REQ_NAME]: FormExportState
}

declare module '~/state/root-state' {
  interface RootState {
    forms: FormsState
  }
}

export const getState = ({ forms }: RootState) => forms
export const getForms = (rootState: RootState) => getState(rootState).forms
export const getFormExportReqs = (rootState: RootState) => getState(rootState).formExportReqs
export const getUpdateSingleFormResponse = (rootState: RootState) =>
  getState(rootState).updateSingleFormResponse
