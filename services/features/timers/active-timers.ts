import { validateCoordinates } from '../../../src/core-utilities/location/coordinates'
import {
  type GPSEntry,
  hasLoc,
  locationComparator,
  mergeLoc,
} from '../../../src/core-utilities/location/position-trail'
import { type Interval, isOpen, mergeIntervals, summarize } from '../../../src/timers/intervals'
import {
  addRecord,
  type Branch,
  type Collection,
  type Context,
  type Input,
  invalid,
  isBranch,
  isLine,
  isOwn,
  isTime,
  type Link,
  type List,
  linkIn,
  linksIn,
  linkTo,
  nobody,
  notFound,
  pathTo,
  readLinked,
  setFields,
} from '../../model'
import { TASK_COLLECTIONS } from '../shared/all-tasks'
import { nameParent, nameTask, placeOf } from './place'
import { logWork } from './time-log'
import { closeStopped, countSeen, parseList } from './timer-ends'

const isGoing = ({ isStopped }: Branch) => isStopped !== true

export const activeTimers: Collection = {
  name: 'active-timers',
  fields: {
    user: { type: 'link', to: 'users', required: true },
    requestId: { type: 'text' },
    target: { type: 'link', to: TASK_COLLECTIONS, required: true },
    parentName: { type: 'prose' },
    intervals: { type: 'json', required: true },
    loc: { type: 'json' },
    totalTime: { type: 'time' },
    startedAt: { type: 'time' },
    endedAt: { type: 'time' },
    locCap: { type: 'boolean' },
    isStopped: { type: 'boolean' },
    // When its member lost sight of the task, while it was going.
    lostOn: { type: 'time' },
  },
  // They are only ever taken in as a whole.
  rights: { read: isOwn, create: nobody, update: nobody, delete: nobody },
  belongsTo: [
    { link: 'user', list: 'active-timers', when: isGoing },
    { link: 'target', list: 'timers' },
  ],
  view(context, timer) {
    const target = linkIn(timer, 'target') as Link
    // Of a task that its member sees no longer, nothing new is told.
    const isSeen = readLinked(context, target) !== null
    return {
      user: linkIn(timer, 'user')?.id,
      target: { ...target, value: isSeen ? nameTask(context, target) : '' },
      ...(isSeen && { parentName: nameParent(context, target) }),
      geo: isSeen ? placeOf(context, timer) : null,
      startedAt: timer.startedAt ?? null,
      endedAt: timer.endedAt ?? null,
    }
  },
}

/** Each has an entry in the time log. Nobody pauses so often. */
const MOST_INTERVALS = 1000

/** Only a timer's own entries in the time log are its to change. */
function readIntervals(sent: unknown, known: readonly Interval[]): Interval[] {
  if (!Array.isArray(sent) || !sent.length || sent.length > MOST_INTERVALS)
    throw invalid(`A timer has 1 to ${MOST_INTERVALS} intervals.`)
  return sent.map((interval) => {
    const { start, end, id } = Object(interval)
    const isOver = typeof end === 'number'
    if (!isTime(start) || (isOver && !isTime(end))) throw invalid('An interval has no such times.')
    const isKnown = known.some((interval) => interval.id === id)
    return {
      start,
      // The device's clock may have been set back meanwhile.
      ...(isOver && { end: Math.max(start, end) }),
      ...(isKnown && { id: String(id) }),
    }
  })
}

/** Of what a device noted on its way, only what can be: the work itself is never refused for it. */
const readTrail = (sent: unknown): GPSEntry[] =>
  Array.isArray(sent)
    ? sent
        .filter(
          (entry) =>
            isTime(entry?.tim) &&
            (!hasLoc(entry) || validateCoordinates([entry.lat, entry.lon])) &&
            (!entry.val || isLine(entry.val)),
        )
        .sort(locationComparator)
    : []

/** From its start to its end, or to now while somebody may still go on with it. */
function spanOf(intervals: readonly Interval[], isStopped: boolean) {
  const last = intervals.at(-1)
  return { start: intervals[0]?.start ?? 0, end: (isStopped && last?.end) || Date.now() }
}

/** The stored timer that a device means: by its id, or as it timed the same work. */
function findStored(context: Context, input: Input, sent: readonly Interval[]): Link | null {
  const { store } = context
  if (typeof input.id === 'string') {
    const link = linkIn({ link: input.id }, 'link', 'active-timers')
    const timer = link && store.read(pathTo(link))
    if (!isBranch(timer) || !isOwn(context, timer)) throw notFound('There is no such timer.')
    return link
  }
  const target = linkIn({ target: input.target as Branch }, 'target')
  const span = spanOf(sent, input.isStopped === true)
  const isSameWork = ({ id }: Link) => {
    const timer = store.read(`active-timers/${id}`)
    if (!isBranch(timer) || !isOwn(context, timer)) return false
    const stored = spanOf(parseList(timer.intervals), !isGoing(timer))
    return stored.start < span.end && span.start < stored.end
  }
  return (target && linksIn(store, target, 'timers', 'active-timers').find(isSameWork)) ?? null
}

/** Joins what a device knows of a timer with what is stored of it. */
export function takeIn(context: Context, input: Input): Link {
  const stored = findStored(context, input, readIntervals(input.intervals, []))
  const timer = stored && context.store.read(pathTo(stored))
  const held: Branch = isBranch(timer) ? timer : {}
  const known = parseList<Interval>(held.intervals)
  const target = linkIn(stored ? held : { target: input.target as Branch }, 'target')
  if (!target) throw notFound('There is no such task.')

  const all = [...known, ...readIntervals(input.intervals, known)]
  // Also those of one device: what it tells twice would have its whole trail logged twice.
  const merged = mergeIntervals(all.slice(0, 1), all.slice(1))
  const loc = mergeLoc(parseList<GPSEntry>(held.loc), readTrail(input.loc))
  const locCap = input.locCap === true || held.locCap === true
  const seen = countSeen(context, target, held, known, merged)
  if (!seen.length) throw notFound('There is no such task.')
  const isCut = isOpen(merged.at(-1)) && !isOpen(seen.at(-1))
  const isLost = isCut || !readLinked(context, target)
  const isStopped = isLost || input.isStopped === true || held.isStopped === true
  const worked = closeStopped(seen, isStopped)
  const intervals = logWork(context, { target, loc, intervals: worked, former: known })
  const fields = {
    intervals: JSON.stringify(intervals),
    loc: JSON.stringify(loc),
    ...summarize(intervals),
    locCap,
    isStopped,
  }
  if (stored) {
    setFields(context, stored, fields)
    return stored
  }
  const { requestId, parentName } = input
  const id = addRecord(context, 'active-timers', {
    user: linkTo('users', context.uid),
    target,
    requestId: typeof requestId === 'string' ? requestId : null,
    parentName: typeof parentName === 'string' ? parentName : null,
    ...fields,
  })
  return linkTo('active-timers', id)
}

export const activeTimersList: List = {
  path: 'active-timers',
  entries: ({ store, uid }) => linksIn(store, linkTo('users', uid), 'active-timers'),
  sortedBy: 'lastUpdated',
  isLastFirst: true,
  sync: (context, _parent, input) => takeIn(context, input),
}
