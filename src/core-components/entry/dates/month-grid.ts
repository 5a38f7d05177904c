import type { Dayjs } from '~/core-utilities/dates'

const WEEKS: Record<string, number> = { ArrowUp: -7, ArrowDown: 7 }

/** The arrow keys lead from a day of a `MonthGrid` to the one above or below it. */
export function walkWeeks({ key, target }: Pick<KeyboardEvent, 'key' | 'target'>) {
  const day = target as HTMLElement
  const days = [...(day.closest('.MonthGrid')?.querySelectorAll('button') ?? [])]
  const step = WEEKS[key]
  if (step) days[days.indexOf(day as HTMLButtonElement) + step]?.focus()
}

/** The six weeks, from Sunday to Saturday, that show the month of a moment. */
export function getWeeks(moment: Dayjs): Dayjs[][] {
  const first = moment.startOf('month')
  const start = first.subtract(first.day(), 'day')
  return Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => start.add(week * 7 + weekday, 'day')),
  )
}
