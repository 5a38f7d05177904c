/*
 * Turns a task draft into the plain body that both kinds of task send when they are created. Links
 * become ids, except the assignee, which stays a link, and dates become milliseconds. Each caller
 * adds the fields of its own kind.
 */
import { getLink, getLinkId } from '~/core-utilities/links'
import type { DomainInstance } from '~/domain/entities'
import { toStoredDate } from '~/tasks/task-dates'

interface NewTask extends DomainInstance {
  name: string
  description?: string | null
  isPrivate: boolean
  scheduled?: Date | null
  useTime: boolean
  duration?: number | null
  org: string
  project: object | null
}

/** What the server needs of a new task of any kind; the options say which assets get it too. */
export function buildBody(task: NewTask, templateOptions: object | null = null) {
  const { name, description, isPrivate, scheduled, useTime, duration, project, org } = task
  const assignedTo = getLink(task, 'assignedTo')
  // A date without a time is moved before it is sent: 18:00 with useTime false goes out as noon.
  // The project's organization wins over the task's own org.
  return {
    name,
    description,
    isPrivate,
    scheduled: toStoredDate(scheduled, useTime)?.getTime() ?? null,
    useTime,
    duration: duration ?? null,
    assignedTo: assignedTo?.id ? assignedTo : null,
    milestoneId: getLinkId(task, 'milestone'),
    projectId: getLinkId(task, 'project'),
    orgId: getLinkId(project, 'organization') ?? org,
    templateOptions,
  }
}
