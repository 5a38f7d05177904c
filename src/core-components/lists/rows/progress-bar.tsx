/*
 * Draws progress as a bar with a number beside it, or as a spinner without either when the extent
 * is unknown.
 */
import { clsx } from 'clsx'
import { Icon } from '~/core-components/marks/icons'
import './progress-bar.css'

interface ProgressBarProps {
  className?: string
  /** Something is under way, and nobody knows how far it is. */
  isIndefinite?: boolean
  /** In percent. */
  progress?: number
}

export function ProgressBar({ className = '', isIndefinite, progress }: ProgressBarProps) {
  // Missing and NaN count as 0. Nothing is clamped, so the caller keeps to 0 to 100.
  const percent = typeof progress === 'number' && !Number.isNaN(progress) ? progress : 0
  // Rounded down, so that 99.6 does not read as 100% yet; the bar itself keeps the fraction.
  const count = Math.floor(percent)
  return (
    <div
      className={clsx('ProgressBar', className)}
      role="progressbar"
      aria-valuenow={isIndefinite ? undefined : count}
    >
      <div className="ProgressBar__barContainer">
        {!isIndefinite && <div className="ProgressBar__bar" style={{ width: `${percent}%` }} />}
      </div>
      <div className="ProgressBar__count">
        {isIndefinite ? <Icon icon="ion-load-c" className="ProgressBar__spinner" /> : `${count}%`}
      </div>
    </div>
  )
}
ProgressBar.displayName = 'ProgressBar'
