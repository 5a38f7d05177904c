/*
 * Carries out requests to plan a task or to correct the dates of one already handed in, for tasks
 * and asset-tasks alike. A command checks access, permission and the state of the task before it
 * writes anything, then stores the named fields and has the change told. The same command serves a
 * PATCH route, which passes its input on directly, and a queued command, which first takes the
 * input out of its data.
 */
import {
  type Branch,
  type Command,
  type Context,
  demand,
  demandPermission,
  type Input,
  invalid,
  isBranch,
  type Link,
  linkIn,
  linkTo,
  pathTo,
  profileIn,
  readData,
  readId,
  ServiceError,
  setFields,
  type Value,
} from '../../model'
import { tellSchedule } from './task-news'

/** The person that a user is in the organization of a record. */
export function personOf({ store }: Context, { org }: Branch, uid: Value | undefined) {
  // A user without a profile in the organization is named by their own uid; without a uid there is
  // no link.
  const id = typeof uid === 'string' && (profileIn(store, String(org), uid) ?? uid)
  return id ? linkTo('personnel', id) : null
}

/** Whoever creates a task with a date or an assignee has planned it, too. */
export function notePlanner(context: Context, task: Link) {
  // This reads the stored task, so it has to be created before.
  const record = context.store.read(pathTo(task))
  if (isBranch(record) && (record.scheduled || linkIn(record, 'assignedTo')))
    setFields(context, task, { scheduledBy: personOf(context, record, context.uid) })
}

const FINISHED = new Set<unknown>(['submitted', 'approved', 'cancelled'])

/** Only what is named changes; null clears it. */
const pick = (input: Input, names: string[]) =>
  Object.fromEntries(names.flatMap((name) => (name in input ? [[name, input[name]]] : [])))

/** Plans a task, or corrects the dates of one that has been handed in. */
const schedule =
  (collection: string, isOverride: boolean): Command =>
  (context, input) => {
    const task = linkTo(collection, readId(input.taskId))
    const record = demand(context, task, 'read')
    const action = isOverride ? 'task_schedule_override' : 'task_schedule_edit'
    demandPermission(context, collection === 'tasks' ? action : `asset_${action}`, task)
    // Planning goes by the status, an override by whether a hand-in date is stored.
    if (isOverride ? !record.submittedOn : FINISHED.has(record.status))
      throw new ServiceError(
        400,
        `A task that is ${record.status} can not be scheduled like this.`,
        'tasks.schedule.disallowed.message',
      )
    // Leaving the date out is fine, but a null would pass through pick and clear it.
    if (isOverride && 'submittedOn' in input && typeof input.submittedOn !== 'number')
      throw invalid('A task that was handed in keeps the date of that.')
    // An override can't reassign a task, and planning can't touch the hand-in date: other names in
    // the input are ignored.
    const names = ['scheduled', 'useTime', isOverride ? 'submittedOn' : 'assignedTo']
    const scheduledBy = personOf(context, record, context.uid)
    // The former state is taken before the write, because tellSchedule reads the new one from the
    // store.
    const before = { ...record }
    setFields(context, task, { ...pick(input, names), scheduledBy }, input)
    tellSchedule(context, task, before, { comment: input.comment, isOverride })
  }

const queued =
  (command: Command): Command =>
  (context, input) =>
    command(context, readData(input.data))

/**
 * The collection is part of each key, so the second set does not overwrite the first.
 */
const forBoth = (build: (collection: string) => Record<string, Command>) => ({
  ...build('tasks'),
  ...build('asset-tasks'),
})

export const scheduleRoutes = forBoth((collection) => ({
  [`PATCH /${collection}/schedule/:taskId`]: schedule(collection, false),
  [`PATCH /${collection}/schedule-override/:taskId`]: schedule(collection, true),
}))

export const scheduleCommands = forBoth((collection) => ({
  [`${collection}/schedule/update`]: queued(schedule(collection, false)),
  [`${collection}/schedule/override`]: queued(schedule(collection, true)),
}))
