import { getAsString, getCollection, getId } from '~/core-utilities/links'
import { abbreviate } from '~/core-utilities/lists'
import { getShownTaskDate } from '~/tasks/task-dates'
import type { Assignee, CalendarEvent, CalendarTask } from './calendar-task'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

export function getTaskDuration({ useTime, duration }: Pick<CalendarTask, 'useTime' | 'duration'>) {
  const planned = Number.isFinite(duration) ? (duration as number) * MINUTE : 0
  return planned || (useTime ? HOUR : DAY)
}

/** A task in its place; null for one without a date, which has none. */
export function convertToEvent(task?: CalendarTask | null): CalendarEvent | null {
  const date = getShownTaskDate(task)
  if (!task || typeof date !== 'number') return null
  const { name: title, useTime } = task
  const duration = getTaskDuration(task)
  if (useTime || duration > DAY)
    return { title, task, start: new Date(date - duration), end: new Date(date) }
  const start = new Date(date)
  start.setHours(0, 0, 0, 0)
  // When the clocks change, a day is not as long as others, or does not begin at midnight.
  const end =
    duration === DAY
      ? new Date(start.getFullYear(), start.getMonth(), start.getDate() + 1)
      : new Date(start.getTime() + duration)
  return { title, task, start, end, allDay: true }
}

export const convertTasks = (tasks: readonly (CalendarTask | null)[]) =>
  tasks.flatMap((task) => convertToEvent(task) ?? [])

/** What the schedule dialog can change. */
export interface Schedule {
  scheduled: number | null
  submittedOn: number | null
  useTime: boolean
  duration: number | null
  assignedTo: Assignee | null
}

type Dated = Partial<Record<keyof Schedule, unknown>>

const toNumber = (value: unknown) => (typeof value === 'number' ? value : null)
const toTime = (date: unknown) => (date instanceof Date ? date.getTime() : toNumber(date))

/** Of a record, or of the instance of a person or team. */
export function getAssignedTo(assignee: unknown): Assignee | null {
  const id = getId(assignee)
  if (!id) return null
  const { avc, avi } = assignee as Partial<Assignee>
  const name = getAsString(assignee)
  return {
    id,
    collection: getCollection(assignee) ?? '',
    name,
    avi: avi ?? abbreviate(name),
    avc,
  }
}

/** The schedule of a record of the calendar, or of the task's instance. */
export const readSchedule = (record: object): Schedule => {
  const task: Dated = record
  return {
    scheduled: toTime(task.scheduled),
    submittedOn: toTime(task.submittedOn),
    useTime: task.useTime === true,
    duration: toNumber(task.duration),
    assignedTo: getAssignedTo(task.assignedTo),
  }
}

const isSameSchedule = (a: Schedule, b: Schedule) =>
  a.scheduled === b.scheduled &&
  a.submittedOn === b.submittedOn &&
  a.useTime === b.useTime &&
  a.duration === b.duration &&
  a.assignedTo?.id === b.assignedTo?.id

/** The events with a task in its new place; the same list when it has not moved. */
export function updateEventSchedule(
  events: readonly CalendarEvent[],
  id: string,
  schedule: Schedule,
): readonly CalendarEvent[] {
  const isMoved = ({ task }: CalendarEvent) =>
    task.id === id && !isSameSchedule(readSchedule(task), schedule)
  if (!events.some(isMoved)) return events
  return events.flatMap((event) =>
    isMoved(event) ? (convertToEvent({ ...event.task, ...schedule }) ?? []) : event,
  )
}
