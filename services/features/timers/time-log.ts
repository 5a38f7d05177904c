import {
  extractLocation,
  type GPSEntry,
  isLocCaptured,
} from '../../../src/core-utilities/location/position-trail'
import type { Interval } from '../../../src/timers/intervals'
import type { Store } from '../../data/store'
import {
  addRecord,
  type Branch,
  type Collection,
  type Context,
  type Link,
  type List,
  linkIn,
  linksIn,
  linkTo,
  nobody,
  pathTo,
  readLinked,
  setFields,
} from '../../model'
import { showFace } from '../personnel'
import { TASK_COLLECTIONS } from '../shared/all-tasks'
import { placeOf } from './place'

/** One span of somebody's work on a task. */
export const timerActivities: Collection = {
  name: 'timer-activities',
  fields: {
    target: { type: 'link', to: [...TASK_COLLECTIONS, 'projects'], required: true },
    // What the target tells of itself while it is a task.
    taskName: { type: 'text' },
    asset: { type: 'link', to: 'assets' },
    by: { type: 'link', to: 'personnel', required: true },
    start: { type: 'time', required: true },
    end: { type: 'time' },
    loc: { type: 'json' },
    locCap: { type: 'boolean' },
  },
  rights: {
    read: (context, { target }) =>
      readLinked(context, linkIn({ target: target ?? '' }, 'target')) !== null,
    create: nobody,
    update: nobody,
    delete: nobody,
  },
  belongsTo: [{ link: 'target', list: 'timer-activities' }],
  view(context, activity) {
    const by = showFace(context, linkIn(activity, 'by'))
    return {
      by,
      byName: by && 'name' in by ? by.name : undefined,
      geo: placeOf(context, activity),
    }
  },
}

/**
 * Hours that were worked count when their task has gone: they belong to its project then. What others
 * were not to hear of goes with the task, and so does what still runs.
 */
export function keepHours(store: Store, link: Link, task: Branch) {
  const project = linkIn(task, 'project')
  if (task.isPrivate === true || !project || store.read(pathTo(project)) === null) return
  const kept = { target: project, taskName: task.name, asset: linkIn(task, 'ast', 'assets') }
  const entries = linksIn(store, link, 'timer-activities').map(pathTo)
  store.write(
    entries
      .filter((path) => store.read(`${path}/end`) !== null)
      .flatMap((path) =>
        Object.entries(kept).map(([name, value]) => [`${path}/${name}`, value] as const),
      ),
  )
}

interface Work {
  target: Link
  loc: readonly GPSEntry[]
  intervals: readonly Interval[]
  /** Those before the change. */
  former: readonly Interval[]
}

/** Keeps an entry for each span of a timer, and gives the spans with the ids of their entries. */
export function logWork(context: Context, { target, loc, intervals, former }: Work): Interval[] {
  const { store, uid } = context
  const kept = new Set(intervals.map(({ id }) => id))
  const isJoined = ({ id }: Interval) => id !== undefined && !kept.has(id)
  store.write(former.filter(isJoined).map(({ id }) => [`timer-activities/${id}`, null]))
  return intervals.map((interval) => {
    const { start, end, id } = interval
    const trail = extractLocation(loc, start, end)
    const fields = {
      start,
      end,
      loc: JSON.stringify(trail),
      locCap: isLocCaptured(trail, false),
    }
    if (id === undefined) {
      const by = linkTo('personnel', uid)
      return { ...interval, id: addRecord(context, 'timer-activities', { target, by, ...fields }) }
    }
    const entry = linkTo('timer-activities', id)
    const before = Object(store.read(pathTo(entry)))
    const isChanged = Object.entries(fields).some(([name, value]) => before[name] !== value)
    if (isChanged) setFields(context, entry, fields)
    return interval
  })
}

const ofTask = (path: string, collection: string): List => ({
  path: `${path}/:parent/timer-activities`,
  entries: ({ store }, task) => linksIn(store, linkTo(collection, task), 'timer-activities'),
  sortedBy: ({ start, end }) => Number(end ?? start),
  isLastFirst: true,
})

export const timeLogs = [ofTask('project-tasks', 'tasks'), ofTask('asset-tasks', 'asset-tasks')]
