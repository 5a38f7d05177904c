import { getWeeks } from '~/core-components/entry/dates/month-grid'
import { buildLogger } from '~/core-components/logger'
import { type Dayjs, dayjs, formatAs } from '~/core-utilities/dates'
import { ValuePicker } from './value-picker'

const logger = buildLogger('android-date-time-pickers')

interface DayCell {
  date: Dayjs
  day: string
  /** As a screen reader says it. */
  name: string
  /** Of the month that is shown; only such a day can be picked. */
  active: boolean
  today: boolean
  selected: boolean
}

const WEEKDAYS = [0, 1, 2, 3, 4, 5, 6]

/** The calendar of the date dialog. It changes the date of a value and keeps its time of day. */
export class DatePicker extends ValuePicker {
  /** From the present month to the shown one: months, then years. */
  dateOffsets: [number, number] = [0, 0]
  viewTitle = ''
  daysOfWeek: string[] = []
  weeks: { current: boolean; days: DayCell[] }[] = []

  /** Shows the month of the value, or steps on from the one that is shown. */
  init(month = 0, year = 0) {
    try {
      const now = dayjs()
      if (month || year) {
        const [months, years] = this.dateOffsets
        this.dateOffsets = [months + month, years + year]
      } else {
        this.selected = this.value ? dayjs(this.value) : now
        this.dateOffsets = [this.selected.month() - now.month(), this.selected.year() - now.year()]
      }
      this.build(now)
    } catch (err) {
      logger.error({ err }, 'DatePicker.init failed to update with exception')
    }
  }

  setSelected(day: DayCell) {
    if (!day.active) return
    for (const cell of this.weeks.flatMap(({ days }) => days)) cell.selected = cell === day
    this.selected = this.atSelectedTime(day.date)
  }

  today() {
    this.value = this.atSelectedTime(dayjs()).toDate()
    this.init()
  }

  private atSelectedTime(date: Dayjs) {
    return date.startOf('day').hour(this.selected.hour()).minute(this.selected.minute())
  }

  private build(now: Dayjs) {
    const [months, years] = this.dateOffsets
    const shown = now.startOf('month').add(months, 'month').add(years, 'year')
    this.daysOfWeek = WEEKDAYS.map((day) => now.day(day).format('dd'))
    this.viewTitle = formatAs.month(shown)
    this.weeks = getWeeks(shown).map((days) => ({
      current: days.some((date) => date.isSame(now, 'day')),
      days: days.map((date) => ({
        date,
        day: date.format('D'),
        name: formatAs.spokenDay(date),
        active: date.isSame(shown, 'month'),
        today: date.isSame(now, 'day'),
        selected: date.isSame(this.selected, 'day'),
      })),
    }))
  }
}
