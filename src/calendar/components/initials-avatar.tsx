/*
 * Draws an assignee's initials in the colours of their index, or a dash when there is no assignee
 * or no initials.
 */
import { clsx } from 'clsx'
import type { Assignee } from '~/calendar/calendar-task'
import { AvatarColors, WHITE } from '~/core-utilities/avatar-colors'

/**
 * Taken off their object, so they are called without it as this.
 */
const { getColor, getColorClass, getFontColor } = AvatarColors

/** Who does a task, in as little room as there is. */
export const InitialsAvatar = ({ assignee }: { assignee?: Assignee | null }) => (
  <span
    aria-hidden
    className={clsx(
      'CalendarEvent__initials',
      assignee ? getColorClass(assignee.avc) : 'no-assignedTo-color',
      getFontColor(assignee?.avc) === WHITE && 'white-initials',
    )}
    style={{ backgroundColor: getColor(assignee?.avc), color: getFontColor(assignee?.avc) }}
  >
    {assignee?.avi || '-'}
  </span>
)
