import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import { I18nMessage } from '~/core-utilities/i18n'
import { getStatusLabel } from './status-face'

interface StatusProps {
  /** Of a task, a requirement, a file, a project or an asset in one: "in_progress". */
  status: string
  className?: string
}

/** The sign of a status, for places where a title or a word beside it says the same. */
export const StatusMark = ({ status, className, title }: StatusProps & { title?: string }) => (
  <i className={clsx('status-mark', status, className)} title={title} aria-hidden={!title} />
)

/** A status with its sign and its word. Long lists translate the word once, and give it as `label`. */
export const StatusPill = ({ status, className, label }: StatusProps & { label?: ReactNode }) => (
  <span className={clsx('status-pill', status, className)}>
    {label ?? <I18nMessage message={getStatusLabel(status)} />}
  </span>
)
