import type { Store } from '../../data/store'
import type { Branch } from '../../model'
import { dateOf } from './task-filters'

/** Each page of the calendar shows a week of the months around its own. */
const MARGIN = 7

export const CALENDAR_CHANGES = 'taskScheduleUpdated'

/** When work begins that ends at its date. */
export function beginningOf(task: Branch) {
  const [date, minutes] = [dateOf(task), Number(task.duration)]
  return typeof date === 'number' && minutes > 0 ? date - minutes * 60_000 : date
}

/** The months whose pages show a moment, each by the minutes until it begins. */
function monthsAround(date: unknown) {
  if (typeof date !== 'number') return []
  return [-MARGIN, 0, MARGIN].map((days) => {
    const day = new Date(date)
    day.setDate(day.getDate() + days)
    return Date.UTC(day.getFullYear(), day.getMonth()) / 60_000
  })
}

/** Lets those know who look at the calendar where a task stands, or stood. */
export function tellCalendar(store: Store, before: Branch | null, after: Branch | null) {
  const org = (after ?? before)?.org
  const dates = [before, after].flatMap((task) => (task ? [beginningOf(task), dateOf(task)] : []))
  for (const month of new Set(dates.flatMap(monthsAround)))
    store.touch(`${CALENDAR_CHANGES}/${org}/${month}`)
}
