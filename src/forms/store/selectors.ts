/*
 * Names the places of the slice's parts in the root state. A selector made here also carries the
 * options and the action prefix of its part, which is why lists, requests and exports spread it
 * into their own options.
 */
import type { FormRecord } from '~/forms/form-record'
import { ANSWER_DRAFTS_NAME } from '~/forms/names'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { AnswerDrafts } from './answer-drafts'
import type { FormExportState } from './form-export'

/**
 * Adds the slice to the type of the root state as a mere object; the type of each part comes from
 * its selector below.
 */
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

/** Answers that were entered and not saved yet, by the id of their form response. */
export const getAnswerDrafts = part<AnswerDrafts>(
  ANSWER_DRAFTS_NAME,
  `@@forms/${ANSWER_DRAFTS_NAME}`,
)
