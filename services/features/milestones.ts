/*
 * Describes milestones, which belong either to a project or to its template, and offers them for
 * choosing. Both kinds share one collection, and isOfTemplate or isOfProject tells them apart
 * wherever permissions, channels or labels differ. Deleting one first lets go of the tasks that
 * the caller cannot read.
 */
import {
  type Collection,
  type Context,
  type Feature,
  type List,
  linksIn,
  linkTo,
  pathTo,
  type Right,
  readLinked,
} from '../model'
import { PARENT_PROJECT } from './shared/fields'
import { projectOf } from './shared/joined-assets'
import { isOfProject, isOfTemplate, milestonesOf } from './shared/task-lists'

/** The template's milestones have permissions of their own. */
const rightTo =
  (action: 'create' | 'delete'): Right =>
  (_context, milestone) =>
    isOfTemplate(milestone) ? `template_milestone_data_${action}` : `milestone_data_${action}`

/** Its tasks go with a milestone; private ones that the member does not see stay, in none. */
function releaseHiddenTasks(context: Context, id: string) {
  const { store } = context
  // Gathers tasks of both kinds linked to the milestone and keeps those for which readLinked gives
  // this caller nothing.
  const hidden = ['tasks', 'asset-tasks']
    .flatMap((list) => linksIn(store, linkTo('milestones', id), list))
    .filter((task) => !readLinked(context, task))
  // Clears just the link, and has to run before the deletion, while the tasks can still be found
  // through the milestone.
  store.write(hidden.map((task) => [`${pathTo(task)}/milestone`, null]))
}

/**
 * Both kinds stand in the project's one list of milestones; the when conditions decide which
 * channel hears of a change. Updating asks for the same permission as creating.
 */
const collection: Collection = {
  name: 'milestones',
  idName: 'milestoneId',
  fields: {
    name: { type: 'text', required: true },
    description: { type: 'prose' },
    ...PARENT_PROJECT,
  },
  partOf: 'project',
  placeOf: (store, milestone) => String(projectOf(store, milestone).name),
  rights: { create: rightTo('create'), update: rightTo('create'), delete: rightTo('delete') },
  belongsTo: [
    { link: 'project', list: 'milestones', channel: 'project-milestones', when: isOfProject },
    { link: 'project', list: 'milestones', channel: 'template-milestones', when: isOfTemplate },
  ],
  beforeDelete: releaseHiddenTasks,
  told: {
    child: (milestone) =>
      isOfTemplate(milestone)
        ? 'projects.child.templateMilestone.label'
        : 'projects.child.milestone.label',
  },
}

/** Only those that can be chosen: the group of tasks without a milestone is none. */
const choices = (name: string, isTemplate: boolean): List => ({
  path: `projects/:parent/${name}`,
  // The flag picks the kind, so each path below yields either the project's own milestones or the
  // template's.
  entries: ({ store }, project) => milestonesOf(store, project, isTemplate),
})

export const milestones: Feature = {
  collections: [collection],
  lists: [choices('project-milestones', false), choices('template-milestones', true)],
}
