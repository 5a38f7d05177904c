/*
 * Shows a task's status as a label and a word, coloured by the tone of that status. The message
 * list made here names the texts that the component expects as props, so whoever renders it can
 * translate them beforehand.
 */
import { clsx } from 'clsx'
import { getStatusFace } from '~/core-components/marks/status-face'
import { findTraits, getWord, isTaskStatus, TASK_STATUSES } from '~/tasks/task-status'
import './task-progress.css'

/**
 * Each status adds one prop named after it, and the lookup in the component builds the same name:
 * "pending" is read from `pendingLabel`.
 */
const MESSAGES = [
  { code: 'status.label', prop: 'statusLabel' },
  ...TASK_STATUSES.map((status) => ({ code: getWord(status), prop: `${status}Label` }) as const),
] as const

/** The words of a status come as `pendingLabel`, `in_progressLabel` and so on. */
export type ProgressTexts = Partial<Record<(typeof MESSAGES)[number]['prop'], string>>

interface TaskProgressProps extends ProgressTexts {
  className?: string
  status?: string | null
}

/** The status of a task in words. */
export const TaskProgress = ({ className, status, statusLabel, ...texts }: TaskProgressProps) => {
  // A missing status is looked up as an empty string. A face that is no task status leaves the
  // word out, while the label stays.
  const face = getStatusFace(status ?? '')
  const { tone } = findTraits(face)
  return (
    <div className={clsx('TaskProgress TaskProgress__single', className)}>
      <span className="TaskProgress__single__label">{statusLabel}:</span>{' '}
      <span
        className={clsx(
          'TaskProgress__single__status',
          tone && `TaskProgress__current TaskProgress__current_${tone}`,
        )}
      >
        {isTaskStatus(face) && texts[`${face}Label`]}
      </span>
    </div>
  )
}

TaskProgress.messages = MESSAGES
TaskProgress.messageProps = MESSAGES.map(({ prop }) => prop)
