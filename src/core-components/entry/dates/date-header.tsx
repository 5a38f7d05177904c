import { clsx } from 'clsx'
import { buildDateFormatter } from '~/core-utilities/dates'
import './date-header.css'

interface DateHeaderProps {
  /** Epoch milliseconds, or a label. */
  date?: number | string | null
  formatDate?(date: number): string
  className?: string
}

const formatDay = buildDateFormatter('ll')

export const DateHeader = ({ date, formatDate = formatDay, className }: DateHeaderProps) => (
  <div className={clsx('DateHeader', className)}>
    <span className="DateHeader__label">{typeof date === 'number' ? formatDate(date) : date}</span>
  </div>
)
