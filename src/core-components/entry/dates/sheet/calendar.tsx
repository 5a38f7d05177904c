/*
 * Draws the month around a moment as a grid of day buttons, with a button on either side to change
 * the month. It holds no state: a click works out a new moment and gives it to onChange, and the
 * grid moves only when the owner passes that moment back in.
 */
import { clsx } from 'clsx'
import { Button } from '~/core-components/buttons/button'
import { getWeeks, walkDays } from '~/core-components/entry/dates/month-grid'
import { type Dayjs, formatAs } from '~/core-utilities/dates'
import '~/core-components/entry/dates/month-grid.css'

export interface MomentEditorProps {
  className?: string
  moment: Dayjs
  onChange(moment: Dayjs): void
}

interface CalendarProps extends MomentEditorProps {
  prevMonthIcon?: string
  nextMonthIcon?: string
}

/**
 * In the order of getWeeks, whose rows begin on Sunday.
 */
const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']

/**
 * An ordinary day of the month gives false, which the caller turns into no class at all.
 */
const getDayClass = (day: Dayjs, moment: Dayjs) => {
  if (day.isSame(moment, 'month')) return day.isSame(moment, 'day') && 'current-day'
  return day.isBefore(moment) ? 'prev-month' : 'next-month'
}

/** The month of a moment. Choosing a day, here or in a neighbouring month, keeps the time of day. */
export function Calendar({
  className,
  moment,
  onChange,
  prevMonthIcon,
  nextMonthIcon,
}: CalendarProps) {
  // Going through the first keeps the day valid while year and month change: from January 31 to
  // February 3 by way of January 1 and February 1.
  const select = (day: Dayjs) =>
    onChange(moment.date(1).year(day.year()).month(day.month()).date(day.date()))

  // A day that the target month lacks becomes its last one: January 31, 2023 leads to February 28,
  // and a step back from there to January 28.
  const drawStep = (months: number, buttonClass: string, icon?: string) => {
    const target = moment.add(months, 'month')
    return (
      <Button
        className={buttonClass}
        iconClass={icon}
        aria-label={formatAs.month(target)}
        onClick={(event) => {
          event.preventDefault()
          onChange(target)
        }}
      />
    )
  }
  // Rows and cells are keyed by their day, so a week that both the old and the new month show
  // keeps its buttons.
  return (
    <div className={clsx('m-calendar', className)}>
      <div className="toolbar">
        {drawStep(-1, 'prev-month', prevMonthIcon)}
        <span className="current-date">{formatAs.month(moment)}</span>
        {drawStep(1, 'next-month', nextMonthIcon)}
      </div>
      <table className="MonthGrid" onKeyDown={walkDays}>
        <thead>
          <tr>
            {WEEKDAYS.map((name) => (
              <th key={name}>{name}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {getWeeks(moment).map((days) => (
            <tr key={days[0]?.valueOf()}>
              {days.map((day) => (
                <td key={day.valueOf()} className={getDayClass(day, moment) || undefined}>
                  <button
                    type="button"
                    aria-label={formatAs.spokenDay(day)}
                    aria-pressed={day.isSame(moment, 'day')}
                    data-first-focus={day.isSame(moment, 'day') || undefined}
                    onClick={() => select(day)}
                  >
                    {day.date()}
                  </button>
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
