import { renderLocationText } from '../../../src/core-utilities/location/location-text'
import {
  type Branch,
  type Context,
  isBranch,
  keysIn,
  type Link,
  type List,
  linkIn,
  linkTo,
  nameOf,
  orgOf,
  pathTo,
  type Value,
} from '../../model'
import { writeDate } from '../shared/report-dates'
import { assetOf, nameTask, placeOf } from './place'

const targetOf = (activity: Branch) => linkIn(activity, 'target') as Link

/** Hours whose task has gone belong to the project itself. */
function projectOf({ store }: Context, activity: Branch) {
  const target = targetOf(activity)
  return target.collection === 'projects' ? target : linkIn(store.read(pathTo(target)), 'project')
}

/** By what the work is part of, where that is asked for. */
const isOf =
  (find: (context: Context, activity: Branch) => string | undefined) =>
  (activity: Branch, wanted: unknown, context: Context) =>
    wanted === undefined || find(context, activity) === wanted

const HOUR = 3_600_000

/** Working time across tasks: of an organization, a project, an asset or one task. */
export const timeReport: List = {
  path: 'timer-activities',
  entries: ({ store }) =>
    keysIn(store.read('timer-activities')).map((id) => linkTo('timer-activities', id)),
  sortedBy: 'start',
  filters: {
    org: isOf(({ store }, activity) => orgOf(store.read(pathTo(targetOf(activity))))),
    project: isOf((context, activity) => projectOf(context, activity)?.id),
    asset: isOf((context, activity) => assetOf(context, activity)?.id),
    target: (activity, wanted) =>
      wanted === undefined || targetOf(activity).id === (wanted as Partial<Link> | null)?.id,
    dateRange(activity, range, _context, { tz }) {
      const { useAfter, afterDate, useBefore, beforeDate } = Object(range)
      const start = Number(activity.start)
      const isAfter = !useAfter || !afterDate || start >= afterDate
      const dayOf = (moment: number) => writeDate(moment, 'yyyy-MM-dd', tz)
      // Whoever names the last day wants its hours, too.
      return isAfter && (!useBefore || !beforeDate || dayOf(start) <= dayOf(beforeDate))
    },
  },
  row(context, activity, { tz, dateFormat }) {
    const name = (link: Link | null) => (link && nameOf(context, link)) ?? ''
    const write = (moment?: Value) =>
      moment === undefined || isBranch(moment) ? '' : writeDate(moment, dateFormat, tz)
    const { start, end, loc, locCap, taskName } = activity
    // A device's clock may be ahead of the time that it is.
    const hours = Math.max(0, Number(end ?? Date.now()) - Number(start)) / HOUR
    return {
      Project: name(projectOf(context, activity)),
      Asset: name(assetOf(context, activity)),
      Task: taskName ?? nameTask(context, targetOf(activity)),
      Worker: name(linkIn(activity, 'by')),
      'Start Time': write(start),
      'End Time': write(end),
      Hours: Math.round(hours * 100) / 100,
      Location: locCap
        ? renderLocationText(JSON.parse(String(loc ?? '[]')), placeOf(context, activity))
        : '',
    }
  },
}
