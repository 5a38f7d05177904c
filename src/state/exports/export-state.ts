/*
 * Holds the shapes that pass between the dialog of an export, its request and its file. Settings
 * are merged into the slice, a `ReportRequest` is built from the slice, and the answer for a
 * workbook is a `Report`. At run time only `ReportFormat` is left of it.
 */
import type { ReduxActionCreator } from '~/state/action'
import type { FilterData } from '~/state/lists/list-state'
import type { ModalActions } from '~/state/modals/modal-state'
import type { ReduxRequestActions } from '~/state/requests/request-actions'
import type { ReduxRequestState } from '~/state/requests/request-reducer'

export const ReportFormat = { CSV: 'CSV', XLSX: 'XLSX' } as const
export type ReportFormat = (typeof ReportFormat)[keyof typeof ReportFormat]

/** One record for the dialog, its settings and the request that it sends. */
export type ExportState<Shown = object, FilterOptions = object> = ReduxRequestState &
  FilterData<FilterOptions> &
  Partial<Shown> & {
    isShowingModal: boolean
    format: ReportFormat
    /** Of a report about one record. */
    parentId?: string
  }

export interface ReportRequest<FilterOptions = object> {
  format: ReportFormat
  filterData?: FilterData<FilterOptions>
  parentId?: string
}

export type ExportSettings<FilterOptions = object> = FilterData<FilterOptions> & {
  format?: ReportFormat
}

/**
 * `leaveRequest` is left out because `hideModal` resets the request together with the dialog.
 */
export type ExportActions<Shown, Request, FilterOptions = object> = ModalActions<Shown> &
  Omit<ReduxRequestActions<object, Request>, 'leaveRequest'> & {
    applyFilter: ReduxActionCreator<ExportSettings<FilterOptions>>
  }

/** The server's report for a workbook. */
export interface Report {
  /**
   * These columns come first and in this order; a key found only in the rows gets its column after
   * them.
   */
  headers: string[]
  list: Record<string, unknown>[]
}
