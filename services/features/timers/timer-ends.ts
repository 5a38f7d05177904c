import { type Interval, isOpen, summarize } from '../../../src/timers/intervals'
import {
  type Asker,
  type Branch,
  type Context,
  isBranch,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  pathTo,
  readLinked,
  seenUntil,
} from '../../model'

export const parseList = <Item>(text: unknown): Item[] => (text ? JSON.parse(String(text)) : [])

/** Nothing runs on in a stopped timer, whichever device went on with it. */
export const closeStopped = (intervals: Interval[], isStopped: boolean) =>
  intervals.map((interval) =>
    isStopped && interval.end === undefined
      ? { ...interval, end: Math.max(interval.start, Date.now()) }
      : interval,
  )

/**
 * What counts of the spans that a device reports: each until its member lost sight of the task, also if
 * they see it again by now. What the time log has already stays, whatever is known of that.
 */
export function countSeen(
  context: Context,
  target: Link,
  { lostOn }: Branch,
  known: readonly Interval[],
  intervals: Interval[],
) {
  const limitOf = (start: number) =>
    typeof lostOn === 'number' && start <= lostOn ? lostOn : seenUntil(context, target, start)
  return intervals.flatMap((interval) => {
    const limit = limitOf(interval.start)
    if (limit === null) return known.find(({ id }) => id === interval.id) ?? []
    const isOver = limit < (interval.end ?? Date.now())
    return isOver ? { ...interval, end: Math.max(interval.start, limit) } : interval
  })
}

/** Nobody works on once they have lost sight of a task, though their device may not know it yet. */
export function endLostTimers(member: Asker) {
  const { store } = member
  const now = Date.now()
  for (const link of linksIn(store, linkTo('users', member.uid), 'active-timers')) {
    const timer = store.read(pathTo(link))
    if (!isBranch(timer) || readLinked(member, linkIn(timer, 'target'))) continue
    const known = parseList<Interval>(timer.intervals)
    const intervals = closeStopped(known, true)
    const fields = {
      ...summarize(intervals),
      intervals: JSON.stringify(intervals),
      isStopped: true,
      lostOn: now,
      lastUpdated: now,
    }
    store.write([
      ...Object.entries(fields).map(([name, value]) => [`${pathTo(link)}/${name}`, value] as const),
      ...intervals
        .filter((_interval, at) => isOpen(known[at]))
        .map(({ id, end }) => [`timer-activities/${id}/end`, end] as const),
    ])
  }
}
