/*
 * Sets up the export of the answers to one form: the form id makes the path of the report, the
 * date patterns go along as its query, and the title names the file. State and requests meet in
 * the part that getFormExportReqs selects, and the dialog is imported only when it is asked for.
 */
import { logger } from '~/forms/logger'
import { FORM_COLLECTION } from '~/forms/names'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ExportState, ReportRequest } from '~/state/exports/export-state'
import { ReduxListExports } from '~/state/exports/redux-list-exports'
import { getFormExportReqs } from './selectors'

interface ExportedForm {
  parentId: string
  formTitle: string
}

interface FormReportRequest extends ReportRequest {
  formTitle: string
}

export type FormExportState = ExportState<ExportedForm>

/** The server writes dates as texts in these forms. */
const PATTERNS = {
  dateTimeFormat: 'M/d/yyyy H:mm',
  dateOnlyFormat: 'M/d/yyyy',
  timeOnlyFormat: 'H:mm',
}

/**
 * Encoded because the patterns hold slashes, colons and a space: the first one becomes
 * dateTimeFormat=M%2Fd%2Fyyyy%20H%3Amm.
 */
const getParams = () =>
  Object.entries(PATTERNS)
    .map(([name, pattern]) => `${name}=${encodeURIComponent(pattern)}`)
    .join('&')

/** All answers to one form, wherever tasks have asked for it. */
export const formResponseRequirementExports = new ReduxListExports<
  ExportedForm,
  object,
  FormReportRequest
>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getFormExportReqs,
  reportPath: (formId) => `${FORM_COLLECTION}/${formId}/requirement-responses`,
  getParams,
  getReportState: getFormExportReqs,
  getFileName: ({ formTitle }) => `${formTitle} Form Requirement Data`,
  // A missing title becomes an empty text, so the request holds a text in any case.
  buildRequest: ({ parentId, formTitle = '' }) => ({ parentId, formTitle }),
  getDefaultFilterData: () => ({}),
  loadComponent: async () => (await import('~/forms/screens/form-export-dialog')).FormExportReqs,
  logger,
})
