import { clsx } from 'clsx'
import type { MouseEventHandler } from 'react'
import { LabeledBlock } from '~/core-components/lists/rows'
import { formatAs, getShownDate } from '~/core-utilities/dates'
import { I18nComponent } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'

interface TaskDateProps {
  date?: number | Date | null
  /** Shows the time of day, too. */
  useTime?: boolean | null
  /** Stands where there is no date. */
  placeholder?: string
}

/** A date of a task as plain text. */
export function TaskDateView({ date, useTime, placeholder }: TaskDateProps) {
  if (!date) return placeholder
  const day = formatAs.day(getShownDate(date, useTime))
  return useTime ? `${day} / ${formatAs.time(date)}` : day
}

export const TaskDate = TaskDateView

interface TaskDateFieldProps extends Omit<TaskDateProps, 'placeholder'> {
  className?: string
  onClick?: MouseEventHandler<HTMLElement>
}

export const BaseTaskDateFieldView = ({
  className = '',
  label,
  notScheduledLabel,
  onClick,
  ...date
}: TaskDateFieldProps & { label: string; notScheduledLabel: string }) => (
  <LabeledBlock className={clsx('TaskDateField', className)} label={label} onClick={onClick}>
    <TaskDate {...date} placeholder={notScheduledLabel} />
  </LabeledBlock>
)

/** A date of a task under its label, which comes as a message key. */
export const TaskDateFieldView = I18nComponent(BaseTaskDateFieldView, [
  { prop: 'notScheduledLabel', code: 'schedule.not_scheduled.label' },
  { prop: 'label', dynamic: ({ label }: { label: MessageKey }) => ({ code: label }) },
])

export const TaskDateField = TaskDateFieldView
