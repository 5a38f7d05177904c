/*
 * Builds the lists of a project's own tasks, its template tasks, and the tasks of one asset in a
 * project. The entries function of a list gathers links to milestones and tasks, and group joins
 * them in one array: milestones with their records and counts, tasks as bare links. Both kinds
 * share the settings in TASK_LIST, which tell them apart by whether the record has a status.
 */
import type { Store } from '../../data/store'
import {
  type Branch,
  type Context,
  isBranch,
  type Link,
  type List,
  type ListEntry,
  linkIn,
  linksIn,
  linkTo,
  readLinked,
} from '../../model'
import { TASK_FILTERS } from './task-filters'

/** What a project has for its assets, and what it has for itself. */
export const isOfTemplate = ({ assetSpecific }: Branch) => assetSpecific === true
export const isOfProject = (record: Branch) => !isOfTemplate(record)

const ofProject = (store: Store, project: string, collection: string, isTemplate: boolean) =>
  linksIn(store, linkTo('projects', project), collection).filter(({ id }) => {
    // A link whose record is gone is dropped, whichever kind is asked for.
    const record = store.read(`${collection}/${id}`)
    return isBranch(record) && isOfTemplate(record) === isTemplate
  })

export const milestonesOf = (store: Store, project: string, isTemplate: boolean) =>
  ofProject(store, project, 'milestones', isTemplate)

export const tasksOf = (store: Store, project: string, isTemplate: boolean) =>
  ofProject(store, project, 'tasks', isTemplate)

/** The group of tasks without a milestone. */
const MISC = 'misc'

/** Tasks with the milestones that group them, each with the count of those that the caller sees. */
function group(context: Context, project: Link, milestones: Link[], tasks: Link[]) {
  const { store } = context
  const counts = new Map<string, number>()
  for (const task of tasks) {
    // A task that the caller can't read is not counted, though its link stays in the returned
    // array.
    const record = readLinked(context, task)
    if (!record) continue
    // Two tasks of milestone m1 and one without a milestone give m1 a count of 2 and misc a count
    // of 1.
    const { id } = linkIn(record, 'milestone') ?? { id: MISC }
    counts.set(id, (counts.get(id) ?? 0) + 1)
  }
  const toEntry = (id: string, record: Branch): ListEntry => ({
    ...linkTo('milestones', id),
    record: { ...record, metrics: { taskCount: counts.get(id) ?? 0 } },
  })
  const stored = milestones.flatMap(({ id }) => {
    const record = store.read(`milestones/${id}`)
    return isBranch(record) ? [toEntry(id, record)] : []
  })
  // This group appears only when a readable task needs it, while a stored milestone is listed even
  // with a count of 0.
  const misc = counts.has(MISC)
    ? [toEntry(MISC, { name: 'placeholder', project: { ...project } })]
    : []
  return [...stored, ...misc, ...tasks]
}

const isTask = (record: Branch) => 'status' in record

/** Milestones come first: without them a client does not know where to show the tasks. */
const TASK_LIST: Omit<List, 'path'> = {
  searched: ['name', 'description'],
  // The prefix decides before the name does: "group Zoo" comes before "task Alpha".
  sortedBy: (record) => `${isTask(record) ? 'task' : 'group'} ${record.name}`,
  // The filters are made for tasks: the one for status would take a milestone, which has none, for
  // a pending task.
  isAlwaysShown: (record) => !isTask(record),
  filters: TASK_FILTERS,
}

const ofProjectList = (name: string, isTemplate: boolean): List => ({
  ...TASK_LIST,
  path: `projects/:parent/${name}`,
  entries: (context, project) =>
    group(
      context,
      linkTo('projects', project),
      milestonesOf(context.store, project, isTemplate),
      tasksOf(context.store, project, isTemplate),
    ),
})

export const TASK_LISTS: List[] = [
  ofProjectList('project-tasks', false),
  ofProjectList('template-tasks', true),
  {
    ...TASK_LIST,
    path: 'asset-projects/:parent/asset-tasks',
    entries: (context, parent) => {
      const { store } = context
      const project = linkIn(store.read(`asset-projects/${parent}`), 'project')
      if (!project) return []
      const tasks = linksIn(store, linkTo('asset-projects', parent), 'asset-tasks')
      // Work on an asset is grouped by the milestones that the project has for its assets, hence
      // the true.
      return group(context, project, milestonesOf(store, project.id, true), tasks)
    },
  },
]
