/*
 * Keeps the pins that put tasks among a member's priorities, and serves them as a list and a
 * report. A pin holds little more than links to its member and task and two levels, one that the
 * member may change and one that is fixed for them. What rows, search, filters and sorting need is
 * read from the task each time, through targetOf and placeOf, so it can't go stale. Pins come
 * about through the pin route, as the collection itself lets nobody create them, and followMember
 * is called on changes of membership.
 */
import type { Store } from '../data/store'
import {
  addRecord,
  type Branch,
  type Context,
  type Feature,
  type Input,
  invalid,
  isBranch,
  isOwn,
  type Link,
  type List,
  linkIn,
  linksIn,
  linkTo,
  nobody,
  notFound,
  pathTo,
  readId,
  readLinked,
  readText,
  setFields,
  showRecord,
} from '../model'
import { TASK_COLLECTIONS } from './shared/all-tasks'
import { followMember, PINS, PRIORITY, pinId } from './shared/pins'
import { writeDate, writeDay } from './shared/report-dates'
import { dateOf, TASK_FILTERS } from './shared/task-filters'

const DONE = ['approved', 'complete']
const LEVELS = [PRIORITY.auto, PRIORITY.pinned]

/**
 * Numbers sent as text count too, so "2" is read as 2. Anything outside LEVELS throws, which also
 * keeps members from setting a pin to PRIORITY.none.
 */
const readLevel = (value: unknown) => {
  if (!LEVELS.includes(Number(value))) throw invalid('There is no such priority.')
  return Number(value)
}

/**
 * A pin whose task is gone gets an empty record, so callers find fields undefined instead of
 * having to check for null.
 */
const targetOf = (store: Store, pin: Branch): Branch => {
  const link = linkIn(pin, 'target')
  const target = link && store.read(pathTo(link))
  return isBranch(target) ? target : {}
}

const read = (store: Store, link: Link | null) => {
  const record = link && store.read(pathTo(link))
  return isBranch(record) ? record : undefined
}

/** Where a task belongs: a project, or one of its assets. */
function placeOf(store: Store, task: Branch) {
  // An asset's task is placed as "Project | Asset", with the identifier standing in for a name
  // that is missing or empty. Without an asset it is the project's name alone.
  const project = read(store, linkIn(task, 'project'))
  const asset = read(store, linkIn(task, 'ast', 'assets'))
  return {
    parentName: asset ? `${project?.name} | ${asset.name || asset.identifier}` : project?.name,
    assetId: asset?.identifier,
    organizationName: read(store, linkIn(task, 'org', 'organizations'))?.name,
  }
}

/** What a pin is found and sorted by: all that its row shows. */
function toSearched(store: Store, pin: Branch): Branch {
  const task = targetOf(store, pin)
  const assignee = read(store, linkIn(task, 'assignedTo'))
  const texts = { name: task.name, assignee: assignee?.name, ...placeOf(store, task) }
  // A task without a date gets the largest exact integer and so comes after all dated ones when
  // sorted upwards.
  const date = dateOf(task) ?? Number.MAX_SAFE_INTEGER
  return Object.fromEntries(
    Object.entries({ ...texts, date }).flatMap(([key, value]) =>
      value === undefined ? [] : [[key, value]],
    ),
  )
}

/**
 * The pins' list offers this filter under another name, scheduleStatus; the others keep theirs.
 * Each is handed the task behind the pin, not the pin.
 */
const { calStat, ...taskFilters } = TASK_FILTERS

/** The filters of task lists, for what is pinned. */
const filters: List['filters'] = Object.fromEntries(
  Object.entries({ ...taskFilters, scheduleStatus: calStat }).map(([name, passes]) => [
    name,
    (pin, option, context) => passes(targetOf(context.store, pin), option, context),
  ]),
)

function toRow({ store }: Context, pin: Branch, { dateFormat, tz }: Input) {
  const task = targetOf(store, pin)
  const toCell = (date: unknown) => {
    if (typeof date !== 'number') return ''
    // A schedule without a time means a whole day and is written without one. The test is on the
    // value, so 'Display Date' is written as a day too whenever it is the scheduled date.
    const isDay = date === task.scheduled && task.useTime !== true
    return (isDay ? writeDay : writeDate)(date, dateFormat, tz)
  }
  const { parentName, assetId, organizationName } = placeOf(store, task)
  return {
    Name: task.name,
    Description: task.description ?? '',
    Status: task.status,
    Organization: organizationName ?? '',
    Project: parentName ?? '',
    'Asset ID': assetId ?? '',
    'Assigned To': read(store, linkIn(task, 'assignedTo'))?.name ?? '',
    'Display Date': toCell(dateOf(task)),
    Scheduled: toCell(task.scheduled),
    'Submitted On': toCell(task.submittedOn),
    'Approved On': toCell(task.approvedOn),
    'Cancelled On': toCell(task.cancelledOn),
  }
}

/**
 * Follows the member's own list of links, which belongsTo below names for the user of a pin. It
 * holds pins of every level.
 */
const pinsOf = ({ store, uid }: Context) => linksIn(store, linkTo('users', uid), 'priorities', PINS)

/** The member's pins of one level; a report, which names none, is of those that they set. */
const entries: List['entries'] = (context, _parent, { priority = PRIORITY.pinned }) =>
  pinsOf(context).filter(
    (pin) => context.store.read(`${pathTo(pin)}/priority`) === Number(priority),
  )

/** What the owner of the sample company keeps an eye on. */
const PINNED = [
  'Book the crane for Scar Top',
  'Have the transmitters at Ribblehead turned down for the climb',
  'Lay track mats over the soft corner below the mast',
  'Rescue plan for three sites',
  'Load calculation for the new bracing',
  'Return the borrowed torque wrench to the depot',
]

/** Pins a record, or raises what the server has put among the member's priorities. */
function pin(context: Context, { targetId, targetCollection, priority }: Input) {
  const target = linkTo(readText(targetCollection), readId(targetId))
  if (!TASK_COLLECTIONS.includes(target.collection)) throw invalid('Only tasks can be pinned.')
  // A task that the member may not see is answered like one that doesn't exist.
  if (!readLinked(context, target)) throw notFound()
  // Made from the member and the task, the id allows one pin for each pair, so pinning twice can't
  // leave duplicates.
  const id = pinId(context.uid, target)
  const level = { priority: readLevel(priority) }
  // On a pin that exists, the member's level alone is changed: serverPriority stays, and with it
  // what the server knows of the assignment.
  if (context.store.read(`${PINS}/${id}`)) setFields(context, linkTo(PINS, id), level)
  else addRecord(context, PINS, { user: linkTo('users', context.uid), target, ...level }, { id })
  return { status: 200, id }
}

export const priorities: Feature = {
  collections: [
    {
      name: PINS,
      fields: {
        user: { type: 'link', to: 'users', required: true, isFixed: true },
        target: { type: 'link', to: TASK_COLLECTIONS, required: true, isFixed: true },
        priority: { type: 'number' },
        serverPriority: { type: 'number', start: PRIORITY.none, isFixed: true },
      },
      rights: {
        // Owning the pin is not enough: once the member can no longer read the task, the pin is
        // hidden from them as well.
        read: (context, record) =>
          isOwn(context, record) && readLinked(context, linkIn(record, 'target')) !== null,
        create: nobody,
        update: isOwn,
        delete: isOwn,
      },
      // Changes sent to the collection bypass the pin route, so the level is tested here again. A
      // 7 throws; void drops the number returned for a good one.
      check: (_context, { priority }) => void readLevel(priority),
      belongsTo: [
        { link: 'user', list: 'priorities' },
        { link: 'target', list: 'priorities' },
      ],
      // Shows the task itself in place of the link. If it can't be read, target is undefined and
      // metadata empty, so neither its name nor its place gets out.
      view: (context, record) => {
        const link = linkIn(record, 'target')
        const target = readLinked(context, link)
        return {
          target: link && target ? showRecord(context, link, target) : undefined,
          metadata: target ? placeOf(context.store, target) : {},
        }
      },
    },
  ],
  lists: [
    {
      path: 'next/user-priorities',
      entries,
      named: toSearched,
      searched: ['name', 'assignee', 'parentName', 'assetId', 'organizationName'],
      sortedBy: 'date',
      filters,
      row: toRow,
    },
  ],
  routes: {
    'POST /user-priorities': pin,
    // What is done needs no place among the priorities.
    'DELETE /user-priorities': (context) => {
      const { store } = context
      // A pin whose task is gone has no status and therefore stays.
      const isDone = (link: Link) => {
        const record = store.read(pathTo(link))
        return isBranch(record) && DONE.includes(String(targetOf(store, record).status))
      }
      // Writing null removes a record. Pins that the server made are swept along with the member's
      // own, all in a single write.
      store.write(
        pinsOf(context)
          .filter(isDone)
          .map((link) => [pathTo(link), null]),
      )
    },
  },
  afterMembership: followMember,
  // Goes through the same function as the route, so each name in PINNED has to belong to a sample
  // task that this member can read.
  samples: ({ as, find }) => {
    const context = as()
    for (const name of PINNED)
      pin(context, {
        targetId: find('tasks', name),
        targetCollection: 'tasks',
        priority: PRIORITY.pinned,
      })
  },
}
