import type { FormRecord } from '~/forms/form-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { FormExportState } from './form-export'

declare module '~/state/root-state' {
  interface RootState {
    forms: object
  }
}

export const getState = ({ forms }: RootState) => forms

const part = partsOf(getState)

export const getForms = part<ReduxObservableListState<FormRecord>>('forms')
export const getFormExportReqs = part<FormExportState>('formExportReqs')
export const getUpdateSingleFormResponse = part<ReduxRequestState>('updateSingleFormResponse')
