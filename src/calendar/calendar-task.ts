import type { TaskStatus } from '~/tasks/task-status'

/** Who does a task, as its event shows them. */
export interface Assignee {
  id: string
  collection: string
  name?: string | null
  /** Initials. */
  avi?: string
  /** The index of a colour. */
  avc?: number
}

/** A task as the server gives it for the calendar; dates are in milliseconds. */
export interface CalendarTask {
  id: string
  collection: string
  name: string
  status: TaskStatus
  scheduled?: number | null
  submittedOn?: number | null
  /** Counts for work that nobody has submitted. */
  approvedOn?: number | null
  cancelledOn?: number | null
  useTime?: boolean
  /** In minutes. */
  duration?: number | null
  assignedTo?: Assignee | null
  project?: { name?: string }
  /** Of an asset's task only, as is the next. */
  assetName?: string
  ast?: string
  description?: string
}

export interface CalendarEvent {
  title: string
  task: CalendarTask
  start: Date
  end: Date
  allDay?: boolean
}
