import { clsx } from 'clsx'
import type { MouseEventHandler } from 'react'
import { ViewMode } from '~/core-components/enums'
import './comment-indicator.css'

interface CommentIndicatorProps {
  className?: string
  titleClassName?: string
  title?: string
  /** Where the indicator has no title of its own. */
  defaultChatTitle?: string
  /** Shows the title beside the sign too. */
  displayTitle?: boolean
  /** Loading, until the comments have been counted. */
  mode?: ViewMode
  hasComments?: boolean
  hasUnread?: boolean
  /** For the first moment after a new comment. */
  pulseUnread?: boolean
  onClick?: MouseEventHandler
}

const getState = (mode: ViewMode, hasComments?: boolean) => {
  if (mode === ViewMode.ENONET || mode === ViewMode.EOTHER) return 'error'
  if (mode !== ViewMode.SUCCESS) return 'loading'
  return hasComments ? 'full' : 'empty'
}

/** The chat of a record: whether anybody has written, and whether something is unread. */
export const CommentIndicatorView = ({
  className,
  titleClassName,
  title,
  defaultChatTitle,
  displayTitle,
  mode = ViewMode.LOADING,
  hasComments,
  hasUnread,
  pulseUnread,
  onClick,
}: CommentIndicatorProps) => {
  const words = title || defaultChatTitle
  const hasTitle = displayTitle && words
  return (
    <button
      type="button"
      className={clsx('CommentIndicator', hasTitle && 'CommentIndicator_titled', className)}
      title={words || 'Chat'}
      onClick={onClick}
    >
      <span className="CommentIndicator__block">
        <i
          className={`CommentIndicator__icon CommentIndicator__icon_${getState(mode, hasComments)}`}
          aria-hidden
        />
        {(hasUnread || pulseUnread) && (
          <span
            className={clsx(
              'CommentIndicator__dot',
              hasUnread && 'CommentIndicator__dot_show',
              pulseUnread && 'CommentIndicator__dot_pulse',
            )}
          />
        )}
      </span>
      {hasTitle && <span className={clsx('CommentIndicator__title', titleClassName)}>{words}</span>}
    </button>
  )
}
