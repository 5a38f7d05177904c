import { findMeantDay } from '../../../src/core-utilities/dates/days'
import {
  type Branch,
  type Context,
  isBranch,
  type List,
  linkIn,
  linksIn,
  linkTo,
  profileIn,
} from '../../model'
import { assigneeOf } from './assignee-users'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const HALF_A_DAY = 12 * HOUR

/** When work was handed in or called off, else when it is due. */
export const dateOf = ({ status, submittedOn, approvedOn, cancelledOn, scheduled }: Branch) => {
  if (status === 'submitted' || status === 'approved') return submittedOn ?? approvedOn
  return status === 'cancelled' ? cancelledOn : scheduled
}

/** A day without a time is stored as its noon, and ends with the day. */
function scheduleStatusOf({ status, scheduled, useTime }: Branch) {
  if (status === 'submitted' || status === 'approved') return 'complete'
  if (status === 'cancelled') return 'cancelled'
  if (typeof scheduled !== 'number') return 'not_scheduled'
  const due = useTime === true ? scheduled : scheduled + HALF_A_DAY - 1
  const left = due - Date.now()
  if (left <= 0) return 'past_due'
  return left <= 2 * HALF_A_DAY ? 'imminent' : 'scheduled'
}

/** The client tells only of what differs from its defaults, where every choice is on. */
const isOn = (options: unknown, name: unknown) =>
  !isBranch(options) || options[String(name)] !== false

/** How far the clock is ahead on which this is midnight, or the end of the day before: 14 hours at most. */
function findOffset(bound: unknown) {
  const midnight = Math.round(Number(bound) / MINUTE) * MINUTE
  const sinceMidnight = midnight % (2 * HALF_A_DAY)
  return sinceMidnight > 10 * HOUR ? 2 * HALF_A_DAY - sinceMidnight : -sinceMidnight
}

/** A range is one of whole days on the member's clock, where a day without a time is the one that was meant. */
function isInRange(task: Branch, range: unknown) {
  if (!isBranch(range) || !(range.useAfter || range.useBefore)) return true
  let date = dateOf(task)
  if (typeof date !== 'number') return false
  if (date === task.scheduled && task.useTime !== true) {
    const offset = findOffset(range.afterDate ?? range.beforeDate)
    date = findMeantDay(date, offset) + HALF_A_DAY - offset
  }
  const isLate = range.useBefore && range.beforeDate && date > Number(range.beforeDate)
  return !isLate && !(range.useAfter && range.afterDate && date < Number(range.afterDate))
}

/** While a member asks for their own tasks, nothing else is said of the assignment. */
function isForUser(task: Branch, options: unknown, { store, uid }: Context) {
  const assignee = assigneeOf(store, task)
  const { assignedByUser, assignedToUser, assignedToTeam } = isBranch(options) ? options : {}
  if (!assignedByUser && !assignedToUser && !assignedToTeam)
    return isOn(options, assignee ? 'assignedToAny' : 'assignedToNone')
  const profile = profileIn(store, String(task.org), uid) ?? uid
  const isMe = (id?: string) => id === uid || id === profile
  const isMyTeam = () =>
    linksIn(store, linkTo('personnel', profile), 'teams').some(({ id }) => id === assignee?.id)
  return Boolean(
    (assignedByUser && isMe(linkIn(task, 'scheduledBy')?.id)) ||
      (assignedToUser && isMe(assignee?.id)) ||
      (assignedToTeam && isMyTeam()),
  )
}

/** By the names that the options have in the app's lists of tasks. */
export const TASK_FILTERS = {
  status: ({ status }, options) => isOn(options, status ?? 'pending'),
  calStat: (task, options) => isOn(options, scheduleStatusOf(task)),
  dateRange: isInRange,
  user: isForUser,
} satisfies List['filters']
