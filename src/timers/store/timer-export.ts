/*
 * Sets up the export of time data: the list-export options, its actions, and a reducer that wraps
 * the generated one. The dialog's filter lives in the state that getTimerExport selects, and
 * buildRequest turns it into the body of the report request.
 */
import type { ReduxAction } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReportRequest } from '~/state/exports/export-state'
import { ReduxListExports } from '~/state/exports/redux-list-exports'
import { showWallTimes } from '~/state/exports/report-file'
import { logger } from '~/timers/logger'
import { TIMER_ACTIVITIES_COLLECTION } from '~/timers/names'
import {
  getLastMidnight,
  type TimerExportFilter,
  type TimerExportState,
  type TimerExportTarget,
} from '~/timers/timer-export-state'
import { getTimerExport } from './selectors'

/** What the dialog opens with. */
export const getDefaultFilterData = () => ({
  filter: '',
  filterOptions: {
    dateRange: { useAfter: true, afterDate: getLastMidnight(), useBefore: false },
  },
})

/**
 * The selector is spread in because it also carries options as properties, as it does for the log
 * lists.
 */
export const reduxListExports = new ReduxListExports<
  TimerExportTarget,
  TimerExportFilter,
  ReportRequest<TimerExportFilter>
>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getTimerExport,
  reportPath: `${TIMER_ACTIVITIES_COLLECTION}/_report`,
  useFilterOptions: true,
  // The server's own, which go without saying.
  defaultFilterOptions: { dateRange: { useAfter: false, useBefore: false } },
  getReportState: getTimerExport,
  getFileName: () => 'time data',
  // The target is spread last, so it wins over a filter option of the same name: a dateRange with
  // target { asset: 'a1' } is sent as { dateRange, asset: 'a1' }.
  buildRequest: ({ filterOptions, targetFilter }) => ({
    filterData: { filterOptions: filterOptions && { ...filterOptions, ...targetFilter } },
  }),
  modifyResponse: showWallTimes(['Start Time', 'End Time']),
  getDefaultFilterData,
  // Imported on demand, so the dialog's code stays out of the initial load.
  loadComponent: async () => (await import('~/timers/export/timer-export-dialog')).TimerExport,
  logger,
})

export const timerExportActions = reduxListExports.actions

const { reducer } = reduxListExports.reducers

/**
 * Defaults are computed at each showModal, not once at load, so in an app left open overnight the
 * date still counts from the day of opening. A filter left from the last time is overwritten too.
 */
export function timerExport(state: TimerExportState | undefined, action: ReduxAction) {
  const next = reducer(state, action)
  return action.type === timerExportActions.showModal.TYPE
    ? { ...next, ...getDefaultFilterData() }
    : next
}
