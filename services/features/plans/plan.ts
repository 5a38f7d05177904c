import {
  type Context,
  demand,
  demandPermission,
  type Input,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  orgOf,
  readId,
} from '../../model'
import { milestonesOf, tasksOf } from '../shared/task-lists'

/** Whose tasks are meant: a project's own, those of its template, or those of one asset in it. */
export interface Plan {
  kind: 'project' | 'template' | 'asset'
  owner: Link
  project: Link
  org: string
}

const PERMISSIONS = {
  project: 'project_tasks',
  template: 'project_template_tasks',
  asset: 'asset_project_tasks',
} as const

/** The plan that a command names, for members who may do so much with it. */
export function demandPlan(
  context: Context,
  collection: 'projects' | 'asset-projects',
  { project: id, type }: Input,
  action: 'view' | 'import',
): Plan {
  const owner = linkTo(collection, readId(id))
  const record = demand(context, owner, 'read')
  const ofProject = type === 'asset' ? 'template' : 'project'
  const kind = collection === 'projects' ? ofProject : 'asset'
  demandPermission(context, `${PERMISSIONS[kind]}_${action}`, owner)
  return { kind, owner, project: linkIn(record, 'project') ?? owner, org: orgOf(record) }
}

export const milestonesIn = ({ store }: Context, { kind, project }: Plan) =>
  milestonesOf(store, project.id, kind !== 'project')

export const tasksIn = ({ store }: Context, { kind, owner }: Plan) =>
  kind === 'asset'
    ? linksIn(store, owner, 'asset-tasks')
    : tasksOf(store, owner.id, kind === 'template')

/** The collections of a task's requirements, by what they ask for. */
export const requirementsOf = ({ kind }: Plan) =>
  kind === 'asset'
    ? { file: 'asset-file-requirements', form: 'asset-form-requirements' }
    : { file: 'file-requirements', form: 'form-requirements' }
