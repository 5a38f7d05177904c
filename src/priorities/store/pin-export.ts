/*
 * Sets up the export of pinned tasks on top of the pinned list's own options. A request carries
 * the filter and not the rows, so the server picks what goes into the file.
 */
import { formatAs } from '~/core-utilities/dates'
import { logger } from '~/priorities/logger'
import { USER_PRIORITIES_COLLECTION } from '~/priorities/names'
import type { ReportRequest } from '~/state/exports/export-state'
import { ReduxListExports } from '~/state/exports/redux-list-exports'
import { showWallTimes } from '~/state/exports/report-file'
import { getPinnedFilterData, pinnedList } from './lists'
import type { PinFilter } from './pin-filter'
import { getPinnedPrioritiesList, getPriorityExports } from './selectors'

/** The member's pinned tasks as a file, filtered as their home is. */
export const reduxListExports = new ReduxListExports<object, PinFilter, ReportRequest<PinFilter>>({
  ...pinnedList.options,
  ...getPriorityExports,
  reportPath: `next/${USER_PRIORITIES_COLLECTION}/_report`,
  getReportState: getPriorityExports,
  // Called for each name, so the time in it is that of the call and not of loading the module.
  getFileName: () => `My Tasks ${formatAs.fileName(Date.now())}`,
  buildRequest: ({ filter, filterOptions }) => ({ filterData: { filter, filterOptions } }),
  modifyResponse: showWallTimes([
    'Display Date',
    'Scheduled',
    'Submitted On',
    'Approved On',
    'Cancelled On',
  ]),
  // Starts the export from the filter that the pinned list has in the state at that moment, not
  // from the fixed defaults.
  getDefaultFilterData: (state) => getPinnedFilterData(getPinnedPrioritiesList(state)),
  // The dialog is imported when it is first asked for. This also keeps the store from loading
  // components along with itself.
  loadComponent: async () =>
    (await import('~/priorities/components/priority-export')).PriorityExport,
  logger,
})
