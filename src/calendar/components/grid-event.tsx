import { clsx } from 'clsx'
import type { CalendarEvent } from '~/calendar/calendar-task'
import { pressable } from '~/core-components/buttons/pressable'
import { formatAs } from '~/core-utilities/dates'
import type { EventProps } from '~/platform/calendar-widget'
import { getScheduleIcon } from '~/tasks/components/assignment/assignment-accessors'
import { InitialsAvatar } from './initials-avatar'

/** A task among the days: its state, its name and who does it. */
export const GridEvent = ({
  event: { title, task, start },
  slotStart,
}: EventProps<CalendarEvent>) => (
  // Among the hours, and only there, the widget gives it a place in the order of the keys.
  <span {...pressable(Boolean(slotStart))} className="CalendarEvent">
    <i className={clsx('icon', getScheduleIcon(task))} aria-hidden />
    <span className="CalendarEvent__title">{title}</span>
    <InitialsAvatar assignee={task.assignedTo} />
    <span className="ears-only">
      {task.assignedTo?.name} {formatAs.spokenDay(start)}
    </span>
  </span>
)
