import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import { SvgIcon } from './icons'
import { Spinner } from './spinner'

interface TimerPanelProps {
  className?: string
  isRunning?: boolean
  clock: string
  /** Where the work is done. Without it there is no line for a place. */
  place?: string | false
  placeClassName?: string
  /** Says that the device has not sent it, in the place of the place. */
  unsent?: ReactNode
  /** The place is still looked for. */
  isLocating?: boolean
  /** Its buttons, at the right. */
  children?: ReactNode
}

/** The clock of a timer, with its place and its buttons. */
export const TimerPanel = ({
  className,
  isRunning,
  clock,
  place,
  placeClassName,
  isLocating,
  unsent,
  children,
}: TimerPanelProps) => (
  <section className={clsx('timer', isRunning ? 'timer-running' : 'timer-paused', className)}>
    <span className="timer-clock">{clock}</span>
    {unsent && <span className="timer-place">{unsent}</span>}
    {!unsent && (place || isLocating) && (
      <span className={clsx('timer-place', placeClassName)}>
        <SvgIcon icon="NavigateTo" />
        {isLocating ? <Spinner name="spiral" /> : <span title={place || undefined}>{place}</span>}
      </span>
    )}
    <span className="timer-buttons">{children}</span>
  </section>
)
