import { getShownDate } from '~/core-utilities/dates/days'
import { getAsLink, getLink } from '~/core-utilities/links'
import { toStoredDate } from '~/tasks/task-dates'

interface Dates {
  scheduled?: Date | null
  useTime: boolean
  /** Why it changes. */
  comment?: string
}

/** How a task is planned anew. */
export interface ScheduleChange extends Dates {
  /** A person or team, as an instance, a record or a link. */
  assignedTo?: object | null
  duration?: number | null
}

/** Corrected dates of a task that was handed in. */
export interface ScheduleOverride extends Dates {
  submittedOn?: Date | null
}

interface Planned {
  scheduled?: Date | null
  useTime?: boolean | null
}

const toTime = (date?: Date | null) => date?.getTime() ?? null

function findDateChanges(task: Planned, { scheduled, useTime }: Dates) {
  const isFlagChanged = useTime !== Boolean(task.useTime)
  // A day that has lost its time is stored as its noon, as other days are.
  const isToNoon = isFlagChanged && !useTime && Boolean(scheduled)
  const isNow = (date?: Date | null) => toTime(date) === toTime(scheduled)
  // A day that was planned far away is edited as the day that is shown here.
  const isShown = !isFlagChanged && isNow(getShownDate(task.scheduled, useTime))
  const isDateChanged = isToNoon || !(isShown || isNow(task.scheduled))
  return {
    ...(isDateChanged && { scheduled: toTime(toStoredDate(scheduled, useTime)) }),
    ...(isFlagChanged && { useTime }),
  }
}

/** What a command about a schedule says: only what differs from the task. */
export function findScheduleChanges(
  task: Planned & { assignedTo?: object | null },
  schedule: ScheduleChange,
) {
  // The person of the link may not have been read yet.
  const former = getLink(task, 'assignedTo')
  const next = getAsLink(schedule.assignedTo)
  const isReassigned =
    (former?.id ?? null) !== (next?.id ?? null) ||
    (former?.collection ?? null) !== (next?.collection ?? null)
  return {
    ...findDateChanges(task, schedule),
    ...(isReassigned && { assignedTo: next?.id ? next : null }),
  }
}

export function findOverrides(
  task: Planned & { submittedOn?: Date | null },
  override: ScheduleOverride,
) {
  const submittedOn = toTime(override.submittedOn)
  return {
    ...findDateChanges(task, override),
    ...(submittedOn !== toTime(task.submittedOn) && { submittedOn }),
  }
}
