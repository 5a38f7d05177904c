import { clsx } from 'clsx'
import type { CalendarEvent } from '~/calendar/calendar-task'
import type { EventProps } from '~/platform/calendar-widget'
import { getScheduleIcon } from '~/tasks/components/assignment/assignment-accessors'
import { InitialsAvatar } from './initials-avatar'

/** A task among the days: its state, its name and who does it. */
export const GridEvent = ({ event: { title, task } }: EventProps<CalendarEvent>) => (
  <span className="CalendarEvent">
    <i className={clsx('icon', getScheduleIcon(task))} aria-hidden />
    <span className="CalendarEvent__title">{title}</span>
    <InitialsAvatar assignee={task.assignedTo} />
  </span>
)
