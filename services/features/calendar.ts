/*
 * Answers which tasks of an organization fall into a span of time, and lets its members listen for
 * changes. A request first proves membership, then narrows all tasks down to those in time that
 * the caller may see, and turns each into what the calendar displays. Names of projects, assets
 * and assignees are looked up for the caller at that moment.
 */
import {
  type Branch,
  type Context,
  denied,
  type Feature,
  isMember,
  type Link,
  linkIn,
  nameOf,
  readId,
  readLinked,
} from '../model'
import { showFace } from './personnel'
import { allTasks } from './shared/all-tasks'
import { assigneeOf } from './shared/assignee-users'
import { beginningOf, CALENDAR_CHANGES, showInCalendar } from './shared/calendar-months'
import { dateOf } from './shared/task-filters'

/** With the first letter of the name, as little as there is room for. */
function showAssignee(context: Context, link: Link | null) {
  const face = link && showFace(context, link)
  if (!face) return null
  const { name, avc } = face as { name?: string; avc?: number }
  // Takes the first character of the name; an empty or absent name gives none, and the initial
  // stays undefined.
  const [first] = name ?? ''
  return { ...link, name, avc, avi: first?.toUpperCase() }
}

function showTask(context: Context, link: Link, task: Branch) {
  const project = linkIn(task, 'project')
  const asset = linkIn(task, 'ast', 'assets')
  return {
    ...link,
    ...showInCalendar(task),
    assignedTo: showAssignee(context, assigneeOf(context.store, task)),
    project: { name: project && nameOf(context, project) },
    assetName: (asset && nameOf(context, asset)) ?? undefined,
  }
}

export const calendar: Feature = {
  nodes: [
    {
      path: `${CALENDAR_CHANGES}/:org`,
      read: (context, { org = '' }) => isMember(context, org),
    },
  ],
  routes: {
    // The tasks of an organization that its member sees, as far as they fall into the time asked for.
    'GET /calendar/organizations/:org': (context, { org, timestart, timeend }) => {
      const { store } = context
      if (!isMember(context, readId(org))) throw denied()
      // Overlap is enough: work from 23 January to 3 May is in March. A task without a date is
      // left out, and so is every task if a bound is missing, since comparing with NaN fails.
      const isInTime = (task: Branch) => {
        const [start, end] = [beginningOf(task), dateOf(task)]
        return (
          typeof end === 'number' && end >= Number(timestart) && Number(start) <= Number(timeend)
        )
      }
      // Membership alone does not open private tasks, so each one is also checked for the caller,
      // after the cheaper tests.
      return allTasks(store)
        .filter(([link, task]) => task.org === org && isInTime(task) && readLinked(context, link))
        .map(([link, task]) => showTask(context, link, task))
    },
  },
}
