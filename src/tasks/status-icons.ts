/*
 * Turns the name of a status into icon class names, looked up in one table that holds the task
 * statuses together with a task's place in the calendar.
 */
import { STATUS_TRAITS, type StatusTraits, TASK_STATUSES } from './task-status'

const ofTasks = Object.fromEntries(
  TASK_STATUSES.map((status) => [status, STATUS_TRAITS[status].icon]),
)

/** The icon classes of statuses and, further down, of where a task stands in the calendar. */
export const CLASSES: Readonly<Record<string, StatusTraits['icon']>> = {
  ...ofTasks,
  /** Of a project. */
  complete: STATUS_TRAITS.approved.icon,

  unscheduled: { baseClass: 'orlin-unscheduled', selected: 'orlin-unscheduled-active' },
  scheduled: { baseClass: 'orlin-scheduled', selected: 'orlin-scheduled-active' },
  imminent: { baseClass: 'orlin-imminent', selected: 'orlin-imminent-active' },
  overdue: { baseClass: 'orlin-overdue', selected: 'orlin-overdue-active' },
}

export function getStatusIcon(status?: string | null, isSelected = false) {
  if (!status) return ''
  // Own keys only, or a status called `toString` would find a function of Object.prototype and get
  // past the check below.
  const classes = Object.hasOwn(CLASSES, status) ? CLASSES[status] : undefined
  if (!classes)
    throw new Error(
      `TaskStatusService.getStatusIcon() expects a valid status and received ${status}`,
    )
  // Selecting adds a class and keeps the base: `overdue` gives `orlin-overdue
  // orlin-overdue-active`.
  return isSelected ? `${classes.baseClass} ${classes.selected}` : classes.baseClass
}

export const TaskStatusService = { CLASSES, getStatusIcon }

declare module '~/platform/services' {
  interface Services {
    TaskStatusService: typeof TaskStatusService
  }
}
