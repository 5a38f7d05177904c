/*
 * Decides which pins a list shows, by the typed text and by the options of the filter dialog. The
 * text is tried first; then the status counts for every record, while schedule and assignment
 * count for tasks alone. The default options here are also where the dialog starts.
 */
import { isRecord } from '~/core-utilities/is-record'
import { logger } from '~/priorities/logger'
import type { PinRecord } from '~/priorities/pin-record'
import { targetIsTask } from '~/priorities/target-is-task'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { FilterData } from '~/state/lists/list-state'
import { removeByStatus, type StatusFilter } from '~/tasks/remove-by-status'
import { removeByUserAssignment, type UserFilter } from '~/tasks/remove-by-user-assignment'
import {
  ALL_SCHEDULE_STATUSES,
  ALL_STATUSES,
  removeByAssignmentStatus,
  type ScheduleFilter,
} from '~/tasks/task-filters'

export type PinFilter = StatusFilter & ScheduleFilter & UserFilter

/**
 * Lets everything through: assigned or not, all statuses, and no bound on the date.
 */
export const defaultFilterOptions: PinFilter = {
  user: { assignedToAny: true, assignedToNone: true },
  status: ALL_STATUSES,
  scheduleStatus: ALL_SCHEDULE_STATUSES,
  dateRange: { useAfter: false, useBefore: false },
}

/**
 * The typed text is looked for in these paths only, so a field that should be found has to be
 * added here.
 */
const matches = applyAutoFilter(
  [
    'target.name',
    'target.assignedTo.name',
    'metadata.parentName',
    'metadata.assetId',
    'metadata.organizationName',
  ],
  1,
)

/** Only tasks have a schedule and somebody who does them. */
const isPassed = ({ target = {} }: PinRecord, options: PinFilter) =>
  !removeByStatus(target, options) &&
  (!targetIsTask(target) ||
    !(removeByAssignmentStatus(target, options) || removeByUserAssignment(target, options)))

export function isVisible(
  item: PinRecord,
  { filter, filterOptions }: Pick<Required<FilterData<PinFilter>>, 'filter' | 'filterOptions'>,
) {
  // The checks go from the outside in. A pin without a target record is hidden before its fields
  // are read, even when no filter is set.
  if (!isRecord(item) || !isRecord(item.target) || !matches(item, filter)) return false
  try {
    return isPassed(item, filterOptions)
  } catch (err) {
    // One odd record is logged and hidden. If the error went on, it would stop the filtering of
    // the whole list.
    logger.error({ err, item }, 'error with isVisible')
    return false
  }
}
