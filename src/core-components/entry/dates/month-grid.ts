import type { Dayjs } from '~/core-utilities/dates'

/** The six weeks, from Sunday to Saturday, that show the month of a moment. */
export function getWeeks(moment: Dayjs): Dayjs[][] {
  const first = moment.startOf('month')
  const start = first.subtract(first.day(), 'day')
  return Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => start.add(week * 7 + weekday, 'day')),
  )
}
