import type { Dayjs } from '~/core-utilities/dates'

type Key = Pick<KeyboardEvent, 'key' | 'target'>

const WEEKS: Record<string, number> = { ArrowUp: -7, ArrowDown: 7 }
const DAYS = { ...WEEKS, ArrowLeft: -1, ArrowRight: 1 }

const findDays = (target: Key['target']) => [
  ...((target as HTMLElement).closest('.MonthGrid')?.querySelectorAll('button') ?? []),
]

/** The arrow keys lead from a day of a `MonthGrid` to the one above or below it. */
export function walkWeeks({ key, target }: Key, steps = WEEKS) {
  const days = findDays(target)
  const step = steps[key]
  if (step) days[days.indexOf(target as HTMLButtonElement) + step]?.focus()
}

/** All arrow keys lead from day to day. Tab leaves them: the browser goes on from the last one. */
export function walkDays(event: Key & Pick<KeyboardEvent, 'shiftKey'>) {
  const { key, shiftKey, target } = event
  if (key === 'Tab')
    findDays(target)
      .at(shiftKey ? 0 : -1)
      ?.focus()
  else walkWeeks(event, DAYS)
}

/** The six weeks, from Sunday to Saturday, that show the month of a moment. */
export function getWeeks(moment: Dayjs): Dayjs[][] {
  const first = moment.startOf('month')
  const start = first.subtract(first.day(), 'day')
  return Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => start.add(week * 7 + weekday, 'day')),
  )
}
