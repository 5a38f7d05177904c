import { clsx } from 'clsx'
import { getStatusFace } from '~/core-components/marks/status-face'
import './task-progress.css'

const MESSAGES = [
  { code: 'status.label', prop: 'statusLabel' },
  { code: 'status.cancelled.label', prop: 'cancelledLabel' },
  { code: 'status.rejected.label', prop: 'rejectedLabel' },
  { code: 'status.has_rejection.label', prop: 'has_rejectionLabel' },
  { code: 'status.pending.label', prop: 'pendingLabel' },
  { code: 'status.in_progress.label', prop: 'in_progressLabel' },
  { code: 'status.submitted.label', prop: 'submittedLabel' },
  { code: 'status.approved.label', prop: 'approvedLabel' },
] as const

/** The words of a status come as `pendingLabel`, `in_progressLabel` and so on. */
export type ProgressTexts = Partial<Record<(typeof MESSAGES)[number]['prop'], string>>

interface TaskProgressProps extends ProgressTexts {
  className?: string
  status?: string | null
}

const LOOKS: Record<string, string> = {
  cancelled: 'cancel',
  pending: 'default',
  in_progress: 'default',
  submitted: 'default',
  has_rejection: 'rejected',
  has_rejections: 'rejected',
  rejected: 'rejected',
  approved: 'complete',
}

const getWord = (status: string, texts: Record<string, string | undefined>) =>
  texts[`${getStatusFace(status)}Label`]

/** The status of a task in words. */
export const TaskProgress = ({ className, status, statusLabel, ...texts }: TaskProgressProps) => {
  const look = status && LOOKS[status]
  return (
    <div className={clsx('TaskProgress TaskProgress__single', className)}>
      <span className="TaskProgress__single__label">{statusLabel}:</span>{' '}
      <span
        className={clsx(
          'TaskProgress__single__status',
          look && `TaskProgress__current TaskProgress__current_${look}`,
        )}
      >
        {status && getWord(status, texts)}
      </span>
    </div>
  )
}

TaskProgress.messages = MESSAGES
TaskProgress.messageProps = MESSAGES.map(({ prop }) => prop)
