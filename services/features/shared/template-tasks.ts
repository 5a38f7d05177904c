import {
  addRecord,
  type Branch,
  type Context,
  demandPermission,
  type Input,
  isBranch,
  isRecord,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  pathTo,
  setFields,
} from '../../model'
import { assertKept } from './kept-alike'
import { tasksOf } from './task-lists'
import { copyRequirements } from './template-requirements'

/** What an asset's task has from the template's as long as both live. */
const KEPT_ALIKE = ['name', 'milestone']

export const assertAlike = assertKept('task', KEPT_ALIKE)

const fieldsOf = (task: Branch, names: string[]) =>
  Object.fromEntries(names.flatMap((name) => (name in task ? [[name, task[name]]] : [])))

const copiesOf = ({ store }: Pick<Context, 'store'>, template: string) =>
  linksIn(store, linkTo('tasks', template), 'asset-tasks')

/** Gives an asset in a project one task of the project's template. */
function copyTask(context: Context, template: string, assetProject: Link) {
  const { store } = context
  const [task, target] = [store.read(`tasks/${template}`), store.read(pathTo(assetProject))]
  if (!isBranch(task) || !isBranch(target)) return
  const id = addRecord(context, 'asset-tasks', {
    ...fieldsOf(task, [...KEPT_ALIKE, 'isPrivate', 'duration', 'project', 'org']),
    task: linkTo('tasks', template),
    assetProject,
    ast: linkIn(target, 'asset')?.id,
  })
  copyRequirements(context, linkTo('tasks', template), linkTo('asset-tasks', id))
}

/** For an asset that joins a project. */
export function copyTemplate(context: Context, assetProject: string, project: string) {
  for (const { id } of tasksOf(context.store, project, true))
    copyTask(context, id, linkTo('asset-projects', assetProject))
}

/** Gives a template's task to all assets in the project that lack it. */
export function spreadTask(context: Context, template: string, excludeComplete = false) {
  const { store } = context
  const project = linkIn(store.read(`tasks/${template}`), 'project')
  if (!project) return
  const having = new Set(
    copiesOf(context, template).map((copy) => linkIn(store.read(pathTo(copy)), 'assetProject')?.id),
  )
  for (const assetProject of linksIn(store, project, 'asset-projects')) {
    const isComplete = store.read(`${pathTo(assetProject)}/status`) === 'complete'
    if (!having.has(assetProject.id) && !(excludeComplete && isComplete))
      copyTask(context, template, assetProject)
  }
}

const readOptions = ({ templateOptions }: Input): Input =>
  isRecord(templateOptions) ? templateOptions : {}

/** Whoever adds a task to the template says whether present assets get it too. */
export function followTemplateTask(context: Context, id: string, input: Input) {
  const { addToExisting, excludeComplete } = readOptions(input)
  if (addToExisting === true) spreadTask(context, id, excludeComplete === true)
}

/** Whoever adds a task to an asset may want it for others as well: then it goes into the template. */
export function followAssetTask(context: Context, id: string, input: Input) {
  const { addToProject, addToExisting } = readOptions(input)
  const task = context.store.read(`asset-tasks/${id}`)
  const project = linkIn(task, 'project')
  if (addToProject !== true || !isBranch(task) || !project) return
  demandPermission(context, 'template_task_data_create', project)
  const template = addRecord(context, 'tasks', {
    ...fieldsOf(task, [...KEPT_ALIKE, 'description', 'isPrivate', 'duration', 'project', 'org']),
    assetSpecific: true,
  })
  setFields(context, linkTo('asset-tasks', id), { task: linkTo('tasks', template) })
  if (addToExisting === true) spreadTask(context, template)
}

/** Brings the tasks made from a template's task in line with it. */
export function renewCopies(store: Context['store'], id: string, task: Branch) {
  store.write(
    copiesOf({ store }, id).flatMap((copy) =>
      KEPT_ALIKE.map((name) => [`${pathTo(copy)}/${name}`, task[name] ?? null] as const),
    ),
  )
}
