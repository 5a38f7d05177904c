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

/** By one of the task's links, where that is asked for. */
const isOf =
  (find: (context: Context, task: Link, record: Branch) => string | undefined) =>
  (activity: Branch, wanted: unknown, context: Context) => {
    if (wanted === undefined) return true
    const task = targetOf(activity)
    const record = context.store.read(pathTo(task))
    return isBranch(record) && find(context, task, record) === wanted
  }

const HOUR = 3_600_000

/** Working time across tasks: of an organization, a project, an asset or one task. */
export const timeReport: List = {
  path: 'timer-activities',
  entries: ({ store }) =>
    keysIn(store.read('timer-activities')).map((id) => linkTo('timer-activities', id)),
  sortedBy: 'start',
  filters: {
    org: isOf((_context, _task, record) => orgOf(record)),
    project: isOf((_context, _task, record) => linkIn(record, 'project')?.id),
    asset: isOf((context, task) => assetOf(context, task)?.id),
    target: (activity, wanted) =>
      wanted === undefined || targetOf(activity).id === (wanted as Partial<Link> | null)?.id,
    dateRange(activity, range) {
      const { useAfter, afterDate, useBefore, beforeDate } = Object(range)
      const start = Number(activity.start)
      const isAfter = !useAfter || !afterDate || start >= afterDate
      return isAfter && (!useBefore || !beforeDate || start < beforeDate)
    },
  },
  row(context, activity, { tz, dateFormat }) {
    const task = targetOf(activity)
    const record = context.store.read(pathTo(task))
    const name = (link: Link | null) => (link && nameOf(context, link)) ?? ''
    const write = (moment?: Value) =>
      moment === undefined || isBranch(moment) ? '' : writeDate(moment, dateFormat, tz)
    const { start, end, loc, locCap } = activity
    // A device's clock may be ahead of the time that it is.
    const hours = Math.max(0, Number(end ?? Date.now()) - Number(start)) / HOUR
    return {
      Project: name(linkIn(record, 'project')),
      Asset: name(assetOf(context, task)),
      Task: nameTask(context, task),
      Worker: name(linkIn(activity, 'by')),
      'Start Time': write(start),
      'End Time': write(end),
      Hours: Math.round(hours * 100) / 100,
      Location: locCap
        ? renderLocationText(JSON.parse(String(loc ?? '[]')), placeOf(context, task))
        : '',
    }
  },
}
