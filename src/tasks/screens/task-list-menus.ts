import { getTasksPermission, permissionPrefix } from '~/auth/permissions/task-permission-names'
import { type MenuEntry, menuEntry, whenLocked } from '~/core-components/overlays/context-menu'
import { isWebBuild } from '~/core-utilities/build-target'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import type { ParentStatusService } from '~/projects/parent-status-service'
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

const milestonePermission = ({ taskType, locks }: TaskListMenu) =>
  whenLocked(
    locks.isProjectLocked(),
    taskType === TaskType.PROJECT ? 'milestone_data_create' : 'template_milestone_data_create',
  )

const createTaskEntry = (menu: TaskListMenu, milestone: MilestoneRecord | null) => {
  const { taskType, locks, actions } = menu
  return menuEntry(
    'tasks.context.tasks.create.label',
    () => actions.createTask(milestone),
    whenLocked(
      locks.isParentProjectLocked(taskType),
      `${permissionPrefix(taskType)}task_data_create`,
    ),
  )
}

export const filesPermission = (taskType: TaskType) =>
  `${permissionPrefix(taskType)}task_fulfillments_view`

/** Of the whole list. */
export function buildListOptions(menu: TaskListMenu) {
  const { taskType, locks, actions } = menu
  const isProject = taskType === TaskType.PROJECT
  const isAsset = taskType === TaskType.ASSET
  return [
    ...menuEntry(
      'tasks.context.milestones.create.label',
      actions.createMilestone,
      milestonePermission(menu),
    ),
    ...createTaskEntry(menu, null),
    ...menuEntry(
      'tasks.context.tasks.import.label',
      isWebBuild() && actions.importPlan,
      whenLocked(
        locks.isParentProjectLocked(taskType),
        getTasksPermission(taskType, 'tasks_import'),
      ),
    ),
    ...menuEntry(
      'tasks.context.tasks.export.label',
      isWebBuild() && actions.exportPlan,
      getTasksPermission(taskType, 'tasks_view'),
    ),
    ...menuEntry(
      'requirements.files.list.context.download.all.label',
      when(isProject || isAsset, actions.downloadFiles),
      filesPermission(taskType),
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
  const { taskType, locks, actions } = menu
  const isPlaceholder = milestone.id === PLACEHOLDER_MILESTONE.id
  return [
    ...menuEntry(
      'milestones.context.edit.label',
      !isPlaceholder && (() => actions.editMilestone(milestone)),
      milestonePermission(menu),
    ),
    ...createTaskEntry(menu, isPlaceholder ? null : milestone),
    // Nobody works on the tasks of a template, so they have no files.
    ...menuEntry(
      'requirements.files.list.context.download.all.label',
      taskType !== TaskType.TEMPLATE && (() => actions.downloadMilestoneFiles(milestone)),
      filesPermission(taskType),
    ),
    ...menuEntry(
      'milestones.context.delete.label',
      !isPlaceholder && taskType !== TaskType.ASSET && (() => actions.deleteMilestone(milestone)),
      whenLocked(locks.isProjectLocked(), `${permissionPrefix(taskType)}milestone_data_delete`),
      IMPORTANT,
    ),
  ]
}

type OneTask = Pick<TaskRecord, 'status' | 'isPrivate'>

export function deleteTaskEntry(
  { taskType, locks }: Pick<TaskListMenu, 'taskType' | 'locks'>,
  task: OneTask,
  deleteTask: () => unknown,
) {
  const isShared = taskType !== TaskType.TEMPLATE || !task.isPrivate
  return menuEntry(
    'tasks.details.context.delete.label',
    deleteTask,
    whenLocked(
      locks.isParentTaskLocked(taskType, task),
      `${isShared ? permissionPrefix(taskType) : ''}task_data_delete`,
    ),
    IMPORTANT,
  )
}

/** Of one task. */
export function buildTaskOptions(menu: TaskListMenu, task: TaskRecord) {
  const { taskType, actions } = menu
  return [
    ...menuEntry(
      'tasks.details.context.download.files.label',
      taskType !== TaskType.TEMPLATE && (() => actions.downloadTaskFiles(task)),
      filesPermission(taskType),
    ),
    ...deleteTaskEntry(menu, task, () => actions.deleteTask(task)),
  ]
}
