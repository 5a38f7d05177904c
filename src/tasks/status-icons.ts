interface StatusClasses {
  baseClass: string
  /** Added for the status that is chosen or current. */
  selected: string
}

const REJECTED: StatusClasses = { baseClass: 'status-rejected', selected: 'status-rejected-active' }
const DONE: StatusClasses = {
  baseClass: 'orlin-complete status-approved',
  selected: 'status-approved-active',
}

/** The icon classes of statuses and, further down, of where a task stands in the calendar. */
export const CLASSES: Readonly<Record<string, StatusClasses>> = {
  cancelled: { baseClass: 'status-cancelled', selected: 'status-cancelled-active' },
  complete: DONE,
  has_rejection: REJECTED,
  rejected: REJECTED,
  pending: { baseClass: 'orlin-pending', selected: 'status-pending-active' },
  in_progress: { baseClass: 'ion-ios-gear', selected: 'status-inprogress-active' },
  submitted: { baseClass: 'orlin-submitted', selected: 'status-submitted-active' },
  approved: DONE,

  unscheduled: { baseClass: 'orlin-unscheduled', selected: 'orlin-unscheduled-active' },
  scheduled: { baseClass: 'orlin-scheduled', selected: 'orlin-scheduled-active' },
  imminent: { baseClass: 'orlin-imminent', selected: 'orlin-imminent-active' },
  overdue: { baseClass: 'orlin-overdue', selected: 'orlin-overdue-active' },
}

export function getStatusIcon(status?: string | null, isSelected = false) {
  if (!status) return ''
  const classes = Object.hasOwn(CLASSES, status) ? CLASSES[status] : undefined
  if (!classes)
    throw new Error(
      `TaskStatusService.getStatusIcon() expects a valid status and received ${status}`,
    )
  return isSelected ? `${classes.baseClass} ${classes.selected}` : classes.baseClass
}

export const TaskStatusService = { CLASSES, getStatusIcon }

declare module '~/platform/services' {
  interface Services {
    TaskStatusService: typeof TaskStatusService
  }
}
