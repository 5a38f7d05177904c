import type { StatusFilter } from '~/tasks/remove-by-status'
import type { UserFilter } from '~/tasks/remove-by-user-assignment'
import type { ScheduleStatus } from '~/tasks/schedule-status'
import type { ScheduleFilter } from '~/tasks/task-filters'
import { TASK_STATUSES } from '~/tasks/task-status'

/** Which milestones are folded: those that are true or, with "all", every one that is not false. */
export type FoldedMilestones = Readonly<Record<string, boolean>>

/** How a list of tasks is filtered. The template's tasks have no status, date or assignee. */
export interface TaskFilter extends Partial<StatusFilter & ScheduleFilter & UserFilter> {
  milestone: { id: FoldedMilestones }
}

const allOn = <Name extends string>(names: readonly Name[]) =>
  Object.fromEntries(names.map((name) => [name, true])) as Record<Name, boolean>

export const templateFilterOptions: TaskFilter = { milestone: { id: {} } }

export const defaultFilterOptions: TaskFilter = {
  ...templateFilterOptions,
  user: { assignedToAny: true, assignedToNone: true },
  status: allOn(TASK_STATUSES),
  calStat: allOn([
    'complete',
    'cancelled',
    'past_due',
    'imminent',
    'scheduled',
    'not_scheduled',
  ] satisfies ScheduleStatus[]),
  dateRange: { useAfter: false, useBefore: false },
}
