import { findTraits } from './task-status'

const HOUR = 3_600_000

/** A day without a time is stored as its noon, and is over this much later. */
export const timeOffset = 12 * HOUR

export const NOT_SCHEDULED = 'not_scheduled'
export const SCHEDULED = 'scheduled'
/** Due within a day. */
export const IMMINENT = 'imminent'
export const PAST_DUE = 'past_due'
export const COMPLETE = 'complete'
export const CANCELLED = 'cancelled'
export const APPROVED = 'approved'

export type ScheduleStatus =
  | typeof NOT_SCHEDULED
  | typeof SCHEDULED
  | typeof IMMINENT
  | typeof PAST_DUE
  | typeof COMPLETE
  | typeof CANCELLED

/** A record of the store, which has its dates in milliseconds, or an instance. */
export interface ScheduledTask {
  status?: string | null
  scheduled?: number | Date | null
  /** Whether the time of day counts. */
  useTime?: boolean | null
}

/** Where a task stands between its due date and now. */
export function getScheduleStatus(task?: ScheduledTask | null): ScheduleStatus {
  if (!task) return NOT_SCHEDULED
  const { status, scheduled, useTime } = task
  if (findTraits(status).isDone) return COMPLETE
  if (status === CANCELLED) return CANCELLED
  const date = scheduled instanceof Date ? scheduled.getTime() : scheduled
  if (typeof date !== 'number') return NOT_SCHEDULED
  const due = useTime ? date : date + timeOffset - 1
  const now = Date.now()
  if (now < due - 2 * timeOffset) return SCHEDULED
  return now < due ? IMMINENT : PAST_DUE
}
