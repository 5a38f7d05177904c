/*
 * Defines two collections: the tasks of a project, whether its own or its template's, and the
 * copies that assets have of the template's. Both share their fields, statuses and view, and
 * differ in rights, lists and what follows a change. A new or changed template task reaches the
 * assets through the hooks after creation and change, which call the helpers in template-tasks.
 * What a copy may not change for itself is refused in its check, before anything is saved.
 */
import type { TaskStatus } from '../../src/tasks/task-status'
import {
  type Branch,
  type Collection,
  type Context,
  demand,
  type Feature,
  type Field,
  invalid,
  isBranch,
  linkIn,
  linkTo,
  nobody,
  type Permission,
  pathTo,
  type Right,
  readId,
  type Status,
  setFields,
  type Told,
  type Value,
} from '../model'
import { showFace } from './personnel'
import { addPlans } from './samples/plans'
import { assigneeOf, usersOf } from './shared/assignee-users'
import { tellCalendar } from './shared/calendar-months'
import { PARENT_PROJECT } from './shared/fields'
import { nameOfJoin, projectOf } from './shared/joined-assets'
import { channelsOfPins, followAssignee, PINS, PRIORITY, pinId } from './shared/pins'
import { countByStatus, readMetrics } from './shared/status-figures'
import { isOfProject, isOfTemplate, TASK_LISTS } from './shared/task-lists'
import { tellFirstAssignee } from './shared/task-news'
import { notePlanner, personOf, scheduleCommands, scheduleRoutes } from './shared/task-schedule'
import {
  assertAlike,
  followAssetTask,
  followTemplateTask,
  renewCopies,
  spreadTask,
} from './shared/template-tasks'
import { keepHours } from './timers/time-log'

/** Given with a new task, and changed by the commands for schedules alone. */
const SCHEDULE_FIELDS: Record<string, Field> = {
  scheduled: { type: 'time', isLasting: 'once known' },
  useTime: { type: 'boolean', start: false, isLasting: 'once known' },
  assignedTo: { type: 'link', to: ['personnel', 'teams'], isLasting: 'once known' },
  scheduledBy: { type: 'link', to: 'personnel', isFixed: true },
}

/**
 * Both collections spread these in. A request names the milestone by milestoneId, while the record
 * keeps a link under milestone.
 */
const TASK_FIELDS: Record<string, Field> = {
  name: { type: 'text', required: true },
  description: { type: 'prose' },
  duration: { type: 'number' },
  milestone: { type: 'link', to: 'milestones', from: 'milestoneId' },
  ...SCHEDULE_FIELDS,
}

/**
 * Marks are the times and persons that a status keeps. Approved lists submitted as well, so a task
 * that goes from submitted to approved keeps who handed it in; in_progress lists none, so going
 * back drops both. The Record type makes a new TaskStatus fail to compile until it has its entry
 * here.
 */
const buildStatuses = (submit: Right, approve: Right): Record<TaskStatus, Status> => ({
  pending: { by: submit },
  in_progress: { by: submit },
  submitted: { by: submit, marks: ['submitted'] },
  has_rejection: { by: nobody },
  rejected: { by: approve },
  approved: { by: approve, marks: ['submitted', 'approved'] },
  cancelled: { by: approve, marks: ['cancelled'] },
})

/** Nobody works on a task of the template: its copies on the assets are handed in and approved. */
const ofWork =
  (permission: Permission): Right =>
  (_context, task) =>
    isOfProject(task) && permission

/** With the names of all that it links to. */
function showTask(context: Context, task: Branch, id: string, collection: string) {
  const { store, uid } = context
  const milestone = linkIn(task, 'milestone')
  // The marks name users, so personOf has to find the person before there is a face to show. The
  // assignee and the planner are links already.
  const [submittedBy, approvedBy, cancelledBy] = [
    task.submittedBy,
    task.approvedBy,
    task.cancelledBy,
  ].map((user) => showFace(context, personOf(context, task, user)))
  return {
    assignedTo: showFace(context, assigneeOf(store, task)),
    scheduledBy: showFace(context, linkIn(task, 'scheduledBy')),
    submittedBy,
    approvedBy,
    cancelledBy,
    milestone: milestone
      ? { ...milestone, name: store.read(`${pathTo(milestone)}/name`) }
      : undefined,
    metrics: readMetrics(store, collection, id),
    isPinned:
      store.read(`${PINS}/${pinId(uid, linkTo(collection, id))}/priority`) === PRIORITY.pinned,
  }
}

/** No list shows a task under a milestone of another project, or of its other side. */
function assertPlace({ store }: Context, task: Branch, isTemplate: boolean) {
  // A record that is not there counts as in place, so a task without a milestone passes. A
  // milestone of project B on a task of project A does not.
  const isElsewhere = (record: Value | null) =>
    isBranch(record) && linkIn(record, 'project')?.id !== linkIn(task, 'project')?.id
  const [milestone, assetProject] = ['milestone', 'assetProject'].map((name) => {
    const link = linkIn(task, name)
    return link && store.read(pathTo(link))
  })
  if (isElsewhere(milestone ?? null) || isElsewhere(assetProject ?? null))
    throw invalid('All that a task belongs to is of one project.')
  // Asset tasks come with isTemplate true, so they can lie under milestones of the template alone,
  // like the tasks they are copied from.
  if (isBranch(milestone) && isOfTemplate(milestone) !== isTemplate)
    throw invalid('This milestone groups other tasks.')
}

const TOLD: Told = {
  messages: 'tasks',
  properties: { name: 'name', description: 'description' },
  doneBy: (store, task) => usersOf(store, linkIn(task, 'assignedTo')),
}

/**
 * One collection for two kinds of task. Whether a task is the template's decides its channel, the
 * rights it takes and whether its status can be set at all.
 */
const tasksCollection: Collection = {
  name: 'tasks',
  idName: 'taskId',
  fields: { ...TASK_FIELDS, ...PARENT_PROJECT },
  partOf: 'project',
  placeOf: (store, task) => String(projectOf(store, task).name),
  privacy: { access: 'task_access_edit', idName: 'task' },
  rights: {
    create: (_context, task) =>
      isOfTemplate(task) ? 'template_task_data_create' : 'task_data_create',
    update: (_context, task) => (isOfTemplate(task) ? 'template_task_data_edit' : 'task_data_edit'),
    // A private task of the template falls under the right for ordinary tasks here, though
    // creating or updating it takes the template's.
    delete: (_context, task) =>
      isOfTemplate(task) && !task.isPrivate ? 'template_task_data_delete' : 'task_data_delete',
  },
  statuses: buildStatuses(ofWork('task_status_submit'), ofWork('task_status_approve')),
  check: (context, task) => assertPlace(context, task, isOfTemplate(task)),
  belongsTo: [
    { link: 'project', list: 'tasks', channel: 'project-tasks', when: isOfProject },
    { link: 'project', list: 'tasks', channel: 'template-tasks', when: isOfTemplate },
    { link: 'project', list: 'private-tasks', when: ({ isPrivate }) => isPrivate === true },
    { link: 'milestone', list: 'tasks' },
  ],
  told: {
    ...TOLD,
    child: (task) =>
      isOfTemplate(task) ? 'projects.child.templateTask.label' : 'projects.child.task.label',
  },
  // Runs when the task is stored, which the last step needs: it reads the task back to copy it to
  // the assets. It does so just for input that asks for it in templateOptions.
  afterCreate: (context, id, input) => {
    notePlanner(context, linkTo('tasks', id))
    tellFirstAssignee(context, linkTo('tasks', id))
    followTemplateTask(context, id, input)
  },
  afterChange: (store, id, before, after, model) => {
    // Creation has no before and deletion no after, so copies are renewed on a change alone. Name
    // and milestone are written to them again even if something else changed.
    if (before && after) renewCopies(store, id, after)
    // On deletion the record is already gone, so the hours are kept with the help of what it was
    // before.
    if (before && !after) keepHours(store, linkTo('tasks', id), before)
    followAssignee({ store, model }, linkTo('tasks', id), before, after)
    tellCalendar(store, before, after)
  },
  // Null as the earlier state makes the calendar take the task as new.
  afterSight: (store, task) => tellCalendar(store, null, task),
  channels: (store, id) => channelsOfPins(store, linkTo('tasks', id)),
  view: (context, task, id) => showTask(context, task, id, 'tasks'),
}

/**
 * Work on one asset in a project. The link in task is there for copies of a template task, and
 * missing for those made on the asset alone.
 */
const assetTasksCollection: Collection = {
  name: 'asset-tasks',
  idName: 'taskId',
  fields: {
    ...TASK_FIELDS,
    project: PARENT_PROJECT.project as Field,
    org: PARENT_PROJECT.org as Field,
    assetProject: {
      type: 'link',
      to: 'asset-projects',
      from: 'assetProjectId',
      required: true,
      isLasting: true,
    },
    ast: { type: 'id', to: 'assets', isFixed: true },
    task: { type: 'link', to: 'tasks', isFixed: true },
  },
  partOf: 'assetProject',
  // Shows the asset's place in the project by name, or an empty text if the link leads to no
  // record.
  placeOf: (store, task) => {
    const link = linkIn(task, 'assetProject')
    const join = link && store.read(pathTo(link))
    return isBranch(join) ? nameOfJoin(store, join) : ''
  },
  privacy: { access: 'asset_task_access_edit', idName: 'task', template: 'task' },
  rights: {
    create: 'asset_task_data_create',
    update: 'asset_task_data_edit',
    delete: 'asset_task_data_delete',
  },
  statuses: buildStatuses('asset_task_status_submit', 'asset_task_status_approve'),
  // Comparing with the record as it was lets assertAlike tell a change of name or milestone from a
  // request that leaves them alone.
  check: (context, task, before) => {
    assertPlace(context, task, true)
    assertAlike(task, before)
  },
  belongsTo: [
    { link: 'assetProject', list: 'asset-tasks', counts: countByStatus('task') },
    {
      link: 'assetProject',
      list: 'private-asset-tasks',
      when: ({ isPrivate }) => isPrivate === true,
    },
    { link: 'milestone', list: 'asset-tasks' },
    { link: 'task', list: 'asset-tasks' },
  ],
  told: {
    ...TOLD,
    child: 'projects.child.customTask.label',
    // An asset gets all that the template has at once.
    isSilent: ({ task }) => task !== undefined,
  },
  afterCreate: (context, id, input) => {
    const { store } = context
    const assetProject = linkIn(store.read(`asset-tasks/${id}`), 'assetProject')
    const asset = assetProject && linkIn(store.read(pathTo(assetProject)), 'asset')
    // The asset's id is taken from the asset project and not from the input, so the two agree.
    setFields(context, linkTo('asset-tasks', id), { ast: asset?.id })
    notePlanner(context, linkTo('asset-tasks', id))
    tellFirstAssignee(context, linkTo('asset-tasks', id))
    // Comes last, as it may make a template task out of this one, link the two and spread it to
    // other assets.
    followAssetTask(context, id, input)
  },
  // Nothing is renewed here, unlike for tasks: changes go from the template to its copies and not
  // back.
  afterChange: (store, id, before, after, model) => {
    if (before && !after) keepHours(store, linkTo('asset-tasks', id), before)
    followAssignee({ store, model }, linkTo('asset-tasks', id), before, after)
    tellCalendar(store, before, after)
  },
  afterSight: (store, task) => tellCalendar(store, null, task),
  channels: (store, id) => channelsOfPins(store, linkTo('asset-tasks', id)),
  // Copying leaves the description out, so a copy without its own shows the template's as it is
  // now. A copy's own text hides later changes of the template's.
  view: (context, task, id) => {
    const template = linkIn(task, 'task')
    return {
      ...showTask(context, task, id, 'asset-tasks'),
      description:
        task.description ??
        (template && context.store.read(`${pathTo(template)}/description`)) ??
        undefined,
    }
  },
}

export const tasks: Feature = {
  collections: [tasksCollection, assetTasksCollection],
  lists: TASK_LISTS,
  commands: {
    ...scheduleCommands,
    'project/assets/tasks/propagate': (context, input) => {
      // For a template task made without addToExisting, this gives it to the assets later. Assets
      // that have it are skipped, so repeating the command adds no second copy; those whose work
      // is complete get it too.
      const task = linkTo('tasks', readId(input.taskId))
      demand(context, task, 'update')
      spreadTask(context, task.id)
    },
  },
  routes: scheduleRoutes,
  samples: addPlans,
}
