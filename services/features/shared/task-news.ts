/*
 * Tells people what a change of plan did to a task. tellSchedule compares the former record with
 * the one now in the store, so the change must be written before it is called. Date, hand-in and
 * assignment each have a message of their own. tellAssignee writes to the people concerned and
 * returns their feeds, so that the general message about the assignment can leave them out.
 */
import { isSame } from '../../data/value'
import {
  type Branch,
  type Context,
  doer,
  feedsOfFollowers,
  isBranch,
  type Link,
  linkIn,
  linkTo,
  named,
  pathTo,
  readLinked,
  tell,
} from '../../model'
import { assigneeOf, usersOf } from './assignee-users'
import { markHome } from './pins'

/** What a change did: there was nothing before, or there is nothing now. */
const actionOf = (before: unknown, after: unknown) => {
  if (!before) return 'add'
  return after ? 'change' : 'remove'
}

/**
 * A missing useTime becomes false, so that a task that never had it and one where it is off
 * compare as equal.
 */
const dateOf = ({ scheduled, useTime }: Branch) =>
  scheduled === undefined ? null : { date: scheduled, time: useTime === true }

/**
 * Two missing links count as the same. The collection matters too, as an id alone does not say
 * what kind of assignee it is.
 */
const isSameLink = (a: Link | null, b: Link | null) =>
  a?.id === b?.id && a?.collection === b?.collection

/** Tells people what they have to do, or no longer have to. Gives their feeds. */
function tellAssignee(
  context: Context,
  task: Link,
  assignee: Link | null,
  { isOver, comment }: { isOver?: boolean; comment?: string } = {},
) {
  if (!assignee) return []
  // The action ends up in the message key: a new assignee from personnel, with a comment, gives
  // "personnel.task.assignment.comment.message".
  const [type, action] = isOver
    ? ['task_reassignment', 'reassignment']
    : ['task_assignment', 'assignment']
  // Whoever changed it knows.
  const feeds = usersOf(context.store, assignee)
    .filter((uid) => uid !== context.uid && readLinked({ ...context, uid }, task) !== null)
    .map((uid) => linkTo('users', uid))
  if (feeds.length === 0) return []
  // Only new work marks the home of those who get it; losing a task does not.
  if (!isOver) for (const { id: uid } of feeds) markHome({ ...context, uid }, task)
  tell(
    context,
    {
      type,
      msg: `${assignee.collection}.task.${action}${comment ? '.comment' : ''}.message`,
      data: { task: named(context, task), changedBy: doer(context), comment: comment ?? null },
      feedable: assignee,
      feedTarget: task,
    },
    feeds,
  )
  return feeds
}

/** For a task that was made for somebody. */
export function tellFirstAssignee(context: Context, task: Link) {
  // The assignee is read from the store, so the task has to be written first. Without one, nothing
  // is sent.
  tellAssignee(context, task, linkIn(context.store.read(pathTo(task)), 'assignedTo'))
}

/** What a new plan changed: the date, the day that counts as handed in, and who does it. */
export function tellSchedule(
  context: Context,
  task: Link,
  before: Branch,
  { comment: said, isOverride }: { comment: unknown; isOverride: boolean },
) {
  const after = context.store.read(pathTo(task))
  if (!isBranch(after)) return
  // An empty comment counts as none, or the message key would promise a text that isn't there.
  const comment = typeof said === 'string' && said ? said : undefined
  const send = (about: string, action: string, data: object, told: Link[] = []) =>
    tell(
      context,
      {
        type: `${about}_${action}`,
        msg: `tasks.${about}.${action}${comment ? '.comment' : ''}.message`,
        data: { ...data, changedBy: doer(context), comment: comment ?? null },
        feedable: task,
      },
      [
        task,
        ...feedsOfFollowers(context, task).filter(({ id }) => !told.some((feed) => feed.id === id)),
      ],
    )

  const [p_schedule, c_schedule] = [before, after].map(dateOf)
  if (!isSame(p_schedule ?? null, c_schedule ?? null))
    send('schedule', isOverride ? 'override' : actionOf(p_schedule, c_schedule), {
      c_schedule,
      p_schedule,
    })
  // Only an override can change the hand-in date, so plain planning never reports one.
  if (isOverride && before.submittedOn !== after.submittedOn)
    send('submitted', 'override', {
      c_submitted: { date: after.submittedOn, time: true },
      p_submitted: { date: before.submittedOn, time: true },
    })
  const [former, next] = [before, after].map((record) => assigneeOf(context.store, record))
  if (isSameLink(former ?? null, next ?? null)) return
  // Somebody who stands for both the former and the next assignee gets both messages.
  const told = [
    ...tellAssignee(context, task, next ?? null, { comment }),
    ...tellAssignee(context, task, former ?? null, { isOver: true, comment }),
  ]
  const change = {
    c_assignment: next && named(context, next),
    p_assignment: former && named(context, former),
  }
  // Whoever it concerns has read it already.
  send('assignment', actionOf(former, next), change, told)
}
