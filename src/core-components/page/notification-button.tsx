import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { pressable } from '~/core-components/buttons/pressable'
import { SvgIcon } from '~/core-components/marks/icons'
import { I18nComponent } from '~/core-utilities/i18n'
import './notification-button.css'

interface NotificationPanelButtonFace {
  className?: string
  /** Only while there is something to tell. */
  showButton: boolean
  size?: number | null
  /** The first of them is still under way. */
  isRunning: boolean
  onClick?(event: MouseEvent): void
  staticCount: string
  processingCount: string
}

const BaseNotificationPanelButtonView = ({
  className,
  showButton,
  isRunning,
  onClick,
  staticCount,
  processingCount,
}: NotificationPanelButtonFace) =>
  showButton && (
    // biome-ignore lint/a11y: `pressable` gives it a role and a key
    <div
      {...pressable(true)}
      className={clsx('NotificationPanelButton', className)}
      onClick={onClick}
    >
      <SvgIcon icon="Bell" />
      <span>{isRunning ? processingCount : staticCount}</span>
      {isRunning && <SvgIcon className="NotificationPanelButton__spinner" icon="Spinner" />}
    </div>
  )

const params = ({ size }: { size?: number | null }) => ({ count: size ?? 0 })

/** A line of the menu that tells how much runs or has run, and opens the list of it. */
export const NotificationPanelButtonView = I18nComponent(BaseNotificationPanelButtonView, [
  { code: 'notifications.current.static.count.button', prop: 'staticCount', params },
  { code: 'notifications.current.active.count.button', prop: 'processingCount', params },
])
