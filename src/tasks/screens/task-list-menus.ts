import { type MenuEntry, menuEntry, whenLocked } from '~/core-components/overlays/context-menu'
import { isWebBuild } from '~/core-utilities/build-target'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import type { ParentStatusService } from '~/projects/parent-status-service'
import {
  getFilesPermission,
  getListPermissions,
  getMilestonePermissions,
  getTaskPermissions,
} from '~/tasks/task-permissions'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'

/** What the menus of a list of tasks can do. */
export interface TaskListActions {
  createMilestone(): unknown
  editMilestone(milestone: MilestoneRecord): unknown
  createTask(milestone: MilestoneRecord | null): unknown
  importPlan(): unknown
  exportPlan(): unknown
  downloadFiles(): unknown
  downloadMilestoneFiles(milestone: MilestoneRecord): unknown
  downloadTaskFiles(task: TaskRecord): unknown
  /** Where the app offers it. */
  timeExport: MenuEntry[]
  editProject(): unknown
  deleteProject(): unknown
  removeAsset(): unknown
  deleteMilestone(milestone: MilestoneRecord): unknown
  deleteTask(task: TaskRecord): unknown
}

interface TaskListMenu {
  taskType: TaskType
  locks: ParentStatusService
  actions: TaskListActions
}

const IMPORTANT = { important: true }

const when = <Action>(condition: boolean, action: Action) => (condition ? action : undefined)

const forMilestones = ({ taskType, locks }: TaskListMenu) =>
  getMilestonePermissions(taskType, locks.isProjectLocked())
const forList = ({ taskType, locks }: TaskListMenu) =>
  getListPermissions(taskType, locks.isParentProjectLocked(taskType))

const createTaskEntry = (menu: TaskListMenu, milestone: MilestoneRecord | null) =>
  menuEntry(
    'tasks.context.tasks.create.label',
    () => menu.actions.createTask(milestone),
    forList(menu).createTask,
  )

/** Of the whole list. */
export function buildListOptions(menu: TaskListMenu) {
  const { taskType, locks, actions } = menu
  const isProject = taskType === TaskType.PROJECT
  const isAsset = taskType === TaskType.ASSET
  return [
    ...menuEntry(
      'tasks.context.milestones.create.label',
      actions.createMilestone,
      forMilestones(menu).create,
    ),
    ...createTaskEntry(menu, null),
    ...menuEntry(
      'tasks.context.tasks.import.label',
      isWebBuild() && actions.importPlan,
      forList(menu).importPlan,
    ),
    ...menuEntry(
      'tasks.context.tasks.export.label',
      isWebBuild() && actions.exportPlan,
      forList(menu).exportPlan,
    ),
    ...menuEntry(
      'requirements.files.list.context.download.all.label',
      when(isProject || isAsset, actions.downloadFiles),
      getFilesPermission(taskType),
    ),
    ...(isProject || isAsset ? actions.timeExport : []),
    ...menuEntry(
      'projects.home.context.edit.label',
      when(isProject, actions.editProject),
      'project_data_edit',
    ),
    ...menuEntry(
      'tasks.context.project.assets.remove.label',
      when(isAsset, actions.removeAsset),
      whenLocked(locks.isAssetProjectLocked(), 'project_assets_delete'),
      IMPORTANT,
    ),
    ...menuEntry(
      'projects.home.context.delete.label',
      when(isProject, actions.deleteProject),
      whenLocked(locks.isProjectLocked(), 'project_data_delete'),
      IMPORTANT,
    ),
  ]
}

/** Of one milestone, or of the tasks without one. */
export function buildMilestoneOptions(menu: TaskListMenu, milestone: MilestoneRecord) {
  const { taskType, actions } = menu
  const isPlaceholder = milestone.id === PLACEHOLDER_MILESTONE.id
  return [
    ...menuEntry(
      'milestones.context.edit.label',
      !isPlaceholder && (() => actions.editMilestone(milestone)),
      forMilestones(menu).create,
    ),
    ...createTaskEntry(menu, isPlaceholder ? null : milestone),
    // Nobody works on the tasks of a template, so they have no files.
    ...menuEntry(
      'requirements.files.list.context.download.all.label',
      taskType !== TaskType.TEMPLATE && (() => actions.downloadMilestoneFiles(milestone)),
      getFilesPermission(taskType),
    ),
    ...menuEntry(
      'milestones.context.delete.label',
      !isPlaceholder && taskType !== TaskType.ASSET && (() => actions.deleteMilestone(milestone)),
      forMilestones(menu).delete,
      IMPORTANT,
    ),
  ]
}

type OneTask = Pick<TaskRecord, 'status' | 'isPrivate'>

type Place = Pick<TaskListMenu, 'taskType' | 'locks'>

export const forTask = ({ taskType, locks }: Place, task: OneTask) =>
  getTaskPermissions(taskType, locks.isParentTaskLocked(taskType, task), task.isPrivate)

export const deleteTaskEntry = (place: Place, task: OneTask, deleteTask: () => unknown) =>
  menuEntry(
    'tasks.details.context.delete.label',
    deleteTask,
    forTask(place, task).canDelete,
    IMPORTANT,
  )

/** Of one task. */
export function buildTaskOptions(menu: TaskListMenu, task: TaskRecord) {
  const { taskType, actions } = menu
  return [
    ...menuEntry(
      'tasks.details.context.download.files.label',
      taskType !== TaskType.TEMPLATE && (() => actions.downloadTaskFiles(task)),
      getFilesPermission(taskType),
    ),
    ...deleteTaskEntry(menu, task, () => actions.deleteTask(task)),
  ]
}
