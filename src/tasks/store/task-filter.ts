import type { StatusFilter } from '~/tasks/remove-by-status'
import type { UserFilter } from '~/tasks/remove-by-user-assignment'
import { ALL_SCHEDULE_STATUSES, ALL_STATUSES, type ScheduleFilter } from '~/tasks/task-filters'

/** Which milestones are folded: those that are true or, with "all", every one that is not false. */
export type FoldedMilestones = Readonly<Record<string, boolean>>

/** How a list of tasks is filtered. The template's tasks have no status, date or assignee. */
export interface TaskFilter extends Partial<StatusFilter & ScheduleFilter & UserFilter> {
  milestone: { id: FoldedMilestones }
}

export const templateFilterOptions: TaskFilter = { milestone: { id: {} } }

export const defaultFilterOptions: TaskFilter = {
  ...templateFilterOptions,
  user: { assignedToAny: true, assignedToNone: true },
  status: ALL_STATUSES,
  calStat: ALL_SCHEDULE_STATUSES,
  dateRange: { useAfter: false, useBefore: false },
}
