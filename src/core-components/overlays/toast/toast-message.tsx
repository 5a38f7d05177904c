import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import { TOAST_TYPES, type ToastAction } from '~/core-utilities/toast'
import { endTaps } from '~/platform/dialogs/end-taps'
import './toast.css'

interface ToastMessageProps {
  className?: string
  title?: string | null
  message?: string | null
  type?: string
  action?: Partial<ToastAction>
  closeToast?(event: MouseEvent): void
  onClick?(event: MouseEvent): void
}

/** A toast does one thing, by its action or its close button, and then only goes. */
export const endToast = ({ currentTarget }: MouseEvent) =>
  endTaps(currentTarget.closest('.Toastify__toast') ?? currentTarget)

/** The body of a toast. Its action also closes it. */
export const ToastMessageView = ({
  className = '',
  title,
  message,
  type,
  action,
  closeToast,
  onClick,
}: ToastMessageProps) => (
  // biome-ignore lint/a11y: the keyboard's way is the toast's close button, which does the same
  <div className={clsx('ToastMessage', className)} onClick={onClick}>
    <div className="ToastMessage__left">
      <div className={clsx('ToastMessage__title', message && 'ToastMessage__title_message')}>
        {title}
      </div>
      {message && (
        <div className="ToastMessage__message">
          {type === TOAST_TYPES.error && <i className="icon ion-alert-circled" aria-hidden />}
          {message}
        </div>
      )}
    </div>
    {action && (
      <div className="NotificationItem__actions">
        <Button
          className={clsx('BaseButton', action.className)}
          label={action.label}
          onClick={(event) => {
            if (closeToast) endToast(event)
            action.handler?.()
            closeToast?.(event)
          }}
        />
      </div>
    )}
  </div>
)
