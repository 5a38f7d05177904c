/*
 * Draws a calendar icon, a date with an optional time, and a person, all inside one button. It
 * does not look at the task itself: the caller has already chosen the date, the label and the
 * click handler. The texts arrive as props named in the messages list at the end.
 */
import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import { formatAs, getShownDate, isMoment } from '~/core-utilities/dates'
import { PeopleItem } from '~/personnel/components/people-item'
import type { PeopleRecord } from '~/personnel/people-record'
import type { DateLabel } from './assignment-accessors'
import './task-assignment.css'

const AVATAR_SIZE = 24

/**
 * The view takes these from the props left over after the named ones, and looks up the time's
 * label among them by its key.
 */
export interface AssignmentTexts {
  byLabel?: string
  atLabel?: string
  notScheduledLabel?: string
}

interface TaskAssignmentViewProps extends AssignmentTexts {
  className?: string
  iconClass?: string
  date?: number | Date | null
  useTime?: boolean
  /**
   * A key, not the text itself: "byLabel" puts texts.byLabel before the time.
   */
  timeLabel?: DateLabel
  /** Whom the date concerns. */
  target?: PeopleRecord | null
  showTargetName?: boolean
  onClick?(event: MouseEvent): unknown
}

/** When a task is due or was done, and by whom. */
export const TaskAssignmentView = ({
  className,
  iconClass,
  date,
  useTime,
  timeLabel,
  target,
  showTargetName = false,
  onClick,
  ...texts
}: TaskAssignmentViewProps) => {
  // A date that isMoment turns down is treated as missing: notScheduledLabel takes the place of
  // the day, and no time is formatted.
  const moment = isMoment(date) ? date : null
  return (
    <Button className={clsx('TaskAssignment', className)} onClick={onClick}>
      <i className={clsx('TaskAssignment__calendarIcon icon', iconClass)} aria-hidden />
      <span className="TaskAssignment__schedule">
        <span className="TaskAssignment__schedule__date">
          {moment ? formatAs.day(getShownDate(moment, useTime)) : texts.notScheduledLabel}
        </span>
        {useTime && (
          <span className="TaskAssignment__schedule__time">
            {timeLabel && ` ${texts[timeLabel]}`} {moment && formatAs.time(moment)}
          </span>
        )}
      </span>
      <PeopleItem
        className="TaskAssignment__person"
        model={target}
        isSimple
        rtl
        showName={showTargetName}
        avatarImageWidth={AVATAR_SIZE}
        nullLabel="tasks.properties.assignedTo.null.message"
      />
    </Button>
  )
}

// Each prop here must be a name in AssignmentTexts, and the first two must also match the keys of
// DateLabel, or the lookup by timeLabel finds no text.
TaskAssignmentView.messages = [
  { code: 'tasks.schedule.by.time.label', prop: 'byLabel' },
  { code: 'tasks.status.at.time.label', prop: 'atLabel' },
  { code: 'schedule.not_scheduled.label', prop: 'notScheduledLabel' },
] as const
// Derived from the list, so a message added above is included here too.
TaskAssignmentView.messageProps = TaskAssignmentView.messages.map(({ prop }) => prop)
