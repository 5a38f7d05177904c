import type { ScheduleStatus } from '~/tasks/schedule-status'

const STATUSES: readonly ScheduleStatus[] = Object.freeze([
  'not_scheduled',
  'scheduled',
  'imminent',
  'past_due',
  'complete',
])

/** Where planned work can stand; what was called off is planned no more. */
export const AssignmentStatusService = { STATUSES }
