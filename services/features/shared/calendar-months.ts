import type { Store } from '../../data/store'
import { isSame, type Value } from '../../data/value'
import type { Branch } from '../../model'
import { dateOf } from './task-filters'

/** Each page of the calendar shows a week of the months around its own. */
const MARGIN = 7

export const CALENDAR_CHANGES = 'taskScheduleUpdated'

/** The fields of a task that its members see there. */
const SHOWN = [
  'name',
  'status',
  'description',
  'project',
  'ast',
  'assignedTo',
  'scheduled',
  'useTime',
  'duration',
  'submittedOn',
  'approvedOn',
  'cancelledOn',
]

export const showInCalendar = (task: Branch): Branch =>
  Object.fromEntries(SHOWN.flatMap((name) => (name in task ? [[name, task[name] as Value]] : [])))

/** When work begins that ends at its date. */
export function beginningOf(task: Branch) {
  const [date, minutes] = [dateOf(task), Number(task.duration)]
  return typeof date === 'number' && minutes > 0 ? date - minutes * 60_000 : date
}

/** In ms: nobody pages through more of one task. */
const LONGEST = 10 * 366 * 24 * 60 * 60_000

/** The months whose pages show a task, each by the minutes until it begins. */
function monthsOf(task: Branch) {
  const date = dateOf(task)
  if (typeof date !== 'number') return []
  const last = new Date(date)
  const first = new Date(Math.max(Number(beginningOf(task)), date - LONGEST))
  last.setDate(last.getDate() + MARGIN)
  first.setDate(first.getDate() - MARGIN)
  const years = last.getFullYear() - first.getFullYear()
  const length = years * 12 + last.getMonth() - first.getMonth() + 1
  return Array.from(
    { length },
    (_, index) => Date.UTC(first.getFullYear(), first.getMonth() + index) / 60_000,
  )
}

/** Lets those know who look at the calendar where a task stands, or stood, once it shows another one. */
export function tellCalendar(store: Store, before: Branch | null, after: Branch | null) {
  if (before && after && isSame(showInCalendar(before), showInCalendar(after))) return
  const org = (after ?? before)?.org
  const months = [before, after].flatMap((task) => (task ? monthsOf(task) : []))
  for (const month of new Set(months)) store.touch(`${CALENDAR_CHANGES}/${org}/${month}`)
}
