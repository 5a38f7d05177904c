import { getLinkId } from '~/core-utilities/links'
import { allOn, removeByStatus } from './remove-by-status'
import { getScheduleStatus, type ScheduleStatus } from './schedule-status'
import { type DatedTask, getShownTaskDate } from './task-dates'
import { TASK_STATUSES } from './task-status'
import { TASK_TYPE, type TaskType } from './task-type'

type Choices = Readonly<Record<string, boolean | undefined>>

export interface DateRange {
  useAfter: boolean
  useBefore: boolean
  /** The bounds themselves are within the range. */
  afterDate?: Date | number | null
  beforeDate?: Date | number | null
}

export interface ScheduleFilter {
  /** By schedule status. */
  calStat?: Choices
  /** The same by its older name. */
  scheduleStatus?: Choices
  dateRange: DateRange
}

/** The choices that hide nothing. */
export const ALL_STATUSES = allOn(TASK_STATUSES)
export const ALL_SCHEDULE_STATUSES = allOn<ScheduleStatus>([
  'complete',
  'cancelled',
  'past_due',
  'imminent',
  'scheduled',
  'not_scheduled',
])

const isOutside = ({ useAfter, useBefore, afterDate, beforeDate }: DateRange, task: DatedTask) => {
  if (!useAfter && !useBefore) return false
  const date = getShownTaskDate(task)
  if (date === null || date === undefined) return true
  return Boolean(
    (useAfter && afterDate && date < afterDate) || (useBefore && beforeDate && date > beforeDate),
  )
}

/** Whether a task is hidden by where it stands in the calendar. */
export const removeByAssignmentStatus = (
  task: DatedTask,
  { calStat, scheduleStatus, dateRange }: ScheduleFilter,
) => !(calStat ?? scheduleStatus)?.[getScheduleStatus(task)] || isOutside(dateRange, task)

/** Whether an asset's task is hidden for coming from the template, or for being the asset's own. */
export const removeByProjectLevelAssociation = (
  task: object,
  { tasks }: { tasks: { project: boolean; asset: boolean } },
  taskType: TaskType,
) =>
  taskType === TASK_TYPE.SITE && (getLinkId(task, 'task') ? tasks.project : tasks.asset) === false

export const TasksFilterService = {
  filterOnStatus: removeByStatus,
  filterOnAssignmentStatus: removeByAssignmentStatus,
  filterOnProjectLevelAssociation: removeByProjectLevelAssociation,
}

declare module '~/platform/services' {
  interface Services {
    TasksFilterService: typeof TasksFilterService
  }
}
