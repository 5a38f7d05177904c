/*
 * Builds the definition of a collection for one sort of requirement, either for a project's tasks
 * or for the tasks of one asset. A Kind carries what differs between the two, and the helpers take
 * it to choose fields, rights, statuses and counted links. Once a record is created, its place is
 * copied from the task before the special part gets its turn. Changes of a requirement are passed
 * to followRejections, which may alter the status of the task.
 */
import type { TaskStatus } from '../../../src/tasks/task-status'
import {
  type Belonging,
  type Branch,
  type Collection,
  type Context,
  type Field,
  isBranch,
  type Link,
  linkIn,
  linkTo,
  nobody,
  type Permission,
  pathTo,
  type Right,
  type Status,
  setFields,
} from '../../model'
import { countByStatus } from '../shared/status-figures'
import { isOfTemplate } from '../shared/task-lists'
import { followRejections, isNewlyRejected } from './rejections'

/** Requirements of a project's own and its template's tasks, or of the tasks of one asset. */
export interface Kind {
  /** The link to the task. */
  task: 'task' | 'assetTask'
  /** What the names of permissions begin with. */
  prefix: '' | 'asset_'
}

/**
 * Compared by identity further down, so callers must pass this object or FOR_ASSETS, not a literal
 * with the same members.
 */
export const OF_PROJECT: Kind = { task: 'task', prefix: '' }
export const FOR_ASSETS: Kind = { task: 'assetTask', prefix: 'asset_' }

/**
 * For example, asset-file-requirements gives FOR_ASSETS and file-requirements gives OF_PROJECT.
 */
export const kindOf = (collection: string) =>
  collection.startsWith('asset-') ? FOR_ASSETS : OF_PROJECT

const FIELDS: Record<string, Field> = {
  name: { type: 'text', required: true },
  description: { type: 'prose' },
  org: { type: 'id', to: 'organizations', isFixed: true },
  prj: { type: 'id', to: 'projects', isFixed: true },
}

/**
 * A requirement for an asset is created with its asset task; the other three fields are fixed and
 * filled in from that task afterwards.
 */
const TASK: Record<Kind['task'], Record<string, Field>> = {
  task: { task: { type: 'link', to: 'tasks', from: 'taskId', required: true, isLasting: true } },
  assetTask: {
    assetTask: {
      type: 'link',
      to: 'asset-tasks',
      from: 'assetTaskId',
      required: true,
      isLasting: true,
    },
    task: { type: 'link', to: 'tasks', isFixed: true },
    assetProject: { type: 'link', to: 'asset-projects', isFixed: true },
    ast: { type: 'id', to: 'assets', isFixed: true },
  },
}

const taskOf = ({ store }: Pick<Context, 'store'>, record: Branch, { task }: Kind) => {
  const link = linkIn(record, task)
  const found = link && store.read(pathTo(link))
  return isBranch(found) ? found : null
}

/** What the template asks for is answered for each asset. */
export const isForTemplate = (context: Pick<Context, 'store'>, record: Branch, kind: Kind) => {
  // Requirements for assets stop at the first test, without a read. A task that has gone counts as
  // not being the template's.
  const task = kind === OF_PROJECT && taskOf(context, record, kind)
  return task ? isOfTemplate(task) : false
}

/** A right whose name differs for the template and for assets. */
const ofScope =
  (kind: Kind, name: 'task_requirements_create' | 'requirement_data_delete'): Right =>
  (context, record): Permission =>
    isForTemplate(context, record, kind) ? `template_${name}` : `${kind.prefix}${name}`

/** Of a task, and of an asset in a project. */
const counts = countByStatus('req')

/**
 * A requirement for an asset is counted twice, on its task and on the asset in the project. It is
 * also listed under the requirement it was copied from, which is how the copies are found again;
 * that entry counts nothing.
 */
const belongings = (name: string, { task }: Kind): Belonging[] => [
  { link: task, list: name, channel: 'requirements', counts },
  ...(task === 'assetTask'
    ? [
        { link: 'assetProject', list: name, channel: 'requirements', counts },
        { link: 'requirement', list: name },
      ]
    : []),
]

/**
 * What may be lacking is asked for at submitted and approved, the two statuses that claim complete
 * work, and not when work is reopened, rejected or cancelled. The type wants an entry for
 * has_rejection too, but no member may give it to a requirement.
 */
function statusesFor({ prefix }: Kind, lack: Status['lack']): Record<TaskStatus, Status> {
  const submit: Permission = `${prefix}requirement_submission_edit`
  const approve: Permission = `${prefix}requirement_approval_edit`
  return {
    pending: { by: submit },
    in_progress: { by: submit },
    submitted: { by: submit, lack },
    has_rejection: { by: nobody },
    rejected: { by: approve },
    approved: { by: approve, lack },
    cancelled: { by: approve },
  }
}

/** What every requirement has from its task. */
function fieldsFromTask(context: Context, record: Branch, kind: Kind) {
  const task = taskOf(context, record, kind)
  if (!task) return {}
  const place = { org: task.org, prj: linkIn(task, 'project')?.id }
  // An asset task already holds the links to its task and to the asset in the project, so they are
  // taken over as they stand.
  return kind === OF_PROJECT
    ? place
    : { ...place, task: task.task, assetProject: task.assetProject, ast: task.ast }
}

const showTask = ({ store }: Context, link: Link | null) =>
  link ? { ...link, name: store.read(`${pathTo(link)}/name`) } : undefined

interface Special
  extends Pick<Collection, 'check' | 'afterCreate' | 'afterUpdate' | 'beforeDelete' | 'view'> {
  fields: Record<string, Field>
  lack?: Status['lack']
  /** The keys of what the feed of the task calls it. */
  words: Record<Kind['task'], string>
}

/** What all requirements have in common, with what one sort adds. */
export function buildRequirement(name: string, kind: Kind, special: Special): Collection {
  const { fields, lack, words, check, afterCreate, afterUpdate, beforeDelete, view } = special
  // The copies in asset-file-requirements link back to file-requirements, which is the name
  // without its prefix.
  const parent = name.replace(/^asset-/, '')
  return {
    name,
    idName: 'requirementId',
    fields: {
      ...FIELDS,
      ...fields,
      ...TASK[kind.task],
      ...(kind === FOR_ASSETS && { requirement: { type: 'link', to: parent, isFixed: true } }),
    },
    partOf: kind.task,
    rights: {
      create: ofScope(kind, 'task_requirements_create'),
      update: `${kind.prefix}requirement_data_edit`,
      delete: ofScope(kind, 'requirement_data_delete'),
    },
    statuses: statusesFor(kind, lack),
    check,
    belongsTo: belongings(name, kind),
    told: {
      messages: 'requirements',
      properties: { name: 'name', description: 'description' },
      child: words[kind.task],
      // Assets get their copies of the template's all at once.
      isSilent: ({ requirement }) => requirement !== undefined,
    },
    afterCreate: (context, id, input) => {
      const link = linkTo(name, id)
      const record = context.store.read(pathTo(link))
      // Comes before the special afterCreate, which can then count on org and prj being written.
      // The values are derived from the task, not from the input.
      if (isBranch(record)) setFields(context, link, fieldsFromTask(context, record, kind))
      afterCreate?.(context, id, input)
    },
    afterUpdate,
    beforeDelete,
    // After a deletion the former record still names the task, which may just have lost its last
    // rejection. A record that is created as rejected counts as newly rejected, since there is
    // none before it.
    afterChange: (store, _id, before, after) =>
      followRejections(store, after ?? before, isNewlyRejected(before, after)),
    // The special view is spread last, so it wins over metrics, task and assetTask where names
    // meet.
    view: (context, record, id) => ({
      metrics: context.store.read(`${name}-metrics/${id}/data`) ?? undefined,
      task: showTask(context, linkIn(record, 'task')),
      assetTask: showTask(context, linkIn(record, 'assetTask')),
      ...view?.(context, record, id),
    }),
  }
}
