/*
 * Draws one heading for a date: a number goes through formatDate, zero included, while a string is
 * shown as it stands and null leaves the label empty.
 */
import { clsx } from 'clsx'
import { formatAs } from '~/core-utilities/dates'
import './date-header.css'

interface DateHeaderProps {
  /** Epoch milliseconds, or a label. */
  date?: number | string | null
  formatDate?(date: number): string
  className?: string
}

export const DateHeader = ({ date, formatDate = formatAs.day, className }: DateHeaderProps) => (
  <div className={clsx('DateHeader', className)}>
    <span className="DateHeader__label">{typeof date === 'number' ? formatDate(date) : date}</span>
  </div>
)
