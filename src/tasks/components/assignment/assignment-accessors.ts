import type { PeopleRecord } from '~/personnel/people-record'
import { getScheduleStatus, type ScheduledTask, type ScheduleStatus } from '~/tasks/schedule-status'
import type { TaskRecord } from '~/tasks/task-record'
import { findTraits } from '~/tasks/task-status'

/** What happened to a task, or what is planned. */
export type AssignmentType = 'scheduled' | 'submitted' | 'approved' | 'cancelled' | 'rejected'

/** The name of the text that stands before a time: "by 2:30 PM", "at 2:30 PM". */
export const DateLabel = { byLabel: 'byLabel', atLabel: 'atLabel' } as const

export type DateLabel = keyof typeof DateLabel

export const isDateLabel = (value: unknown): value is DateLabel =>
  value === DateLabel.byLabel || value === DateLabel.atLabel

/** A record of the store, or an instance. */
export type AssignedTask = Partial<TaskRecord> & { rejectedOn?: number; rejectedBy?: PeopleRecord }

const ICONS: Record<ScheduleStatus, string> = {
  not_scheduled: 'orlin-unscheduled',
  scheduled: 'orlin-scheduled',
  imminent: 'orlin-imminent',
  past_due: 'orlin-overdue',
  cancelled: 'orlin-schedule-cancelled',
  complete: 'orlin-schedule-complete',
}

export const getScheduleIcon = (task?: ScheduledTask | null) => ICONS[getScheduleStatus(task)]

interface Accessors {
  timeLabel: DateLabel
  getIcon(task?: AssignedTask): string
  getDate(task: AssignedTask): number | undefined
  getUseTime(task: AssignedTask): boolean
  getTarget(task: AssignedTask): PeopleRecord | undefined
}

const happened = (getDate: Accessors['getDate'], getTarget: Accessors['getTarget']): Accessors => ({
  timeLabel: DateLabel.atLabel,
  getIcon: getScheduleIcon,
  getDate,
  getUseTime: () => true,
  getTarget,
})

const ACCESSORS: Partial<Record<AssignmentType, Accessors>> = {
  scheduled: {
    timeLabel: DateLabel.byLabel,
    getIcon: getScheduleIcon,
    getDate: ({ scheduled }: AssignedTask) => scheduled,
    getUseTime: ({ scheduled, useTime }: AssignedTask) => Boolean(scheduled && useTime),
    getTarget: ({ assignedTo }: AssignedTask) => assignedTo,
  },
  // Some work is approved without having been submitted.
  submitted: happened(
    ({ submittedOn, approvedOn }) => submittedOn ?? approvedOn,
    ({ submittedBy, approvedBy }) => submittedBy ?? approvedBy,
  ),
  approved: happened(
    ({ approvedOn }) => approvedOn,
    ({ approvedBy }) => approvedBy,
  ),
  cancelled: happened(
    ({ cancelledOn }) => cancelledOn,
    ({ cancelledBy }) => cancelledBy,
  ),
  rejected: happened(
    ({ rejectedOn }) => rejectedOn,
    ({ rejectedBy }) => rejectedBy,
  ),
}

export function getAssignmentType(task?: AssignedTask | null): AssignmentType {
  const status = task?.status
  if (findTraits(status).isDone) return 'submitted'
  return status === 'cancelled' ? 'cancelled' : 'scheduled'
}

/** How to read the date that counts for a task, and the person beside it; "auto" goes by its status. */
export const getAccessors = (type: AssignmentType | 'auto', task?: AssignedTask | null) =>
  ACCESSORS[type === 'auto' ? getAssignmentType(task) : type]
