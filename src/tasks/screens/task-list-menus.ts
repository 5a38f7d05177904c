/*
 * Builds the menus for a list of tasks, for one milestone in it and for a single task. Each entry
 * joins a label, an action of the page and the permission it needs, which depends on the type of
 * task and on the locks. Building a menu runs no action: the page is called when an entry is
 * chosen. The helpers for permissions and deletion are exported so that the menu on a task's own
 * page follows the same rules.
 */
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

/**
 * Enough to work out the permissions, so callers without a whole list page can use the helpers
 * below.
 */
interface Place {
  taskType: TaskType
  locks: ParentStatusService
}

/** What the menus of a list of tasks can do. */
export interface TaskListPage extends Place {
  createMilestone(): unknown
  editMilestone(milestone: MilestoneRecord): unknown
  createTask(milestone: MilestoneRecord | null): unknown
  importPlan(): unknown
  exportPlan(): unknown
  downloadFiles(): unknown
  downloadMilestoneFiles(milestone: MilestoneRecord): unknown
  downloadTaskFiles(task: TaskRecord): unknown
  /** Where the app offers it. */
  readonly timeExport: MenuEntry[]
  editProject(): unknown
  deleteProject(): unknown
  removeAsset(): unknown
  deleteMilestone(milestone: MilestoneRecord): unknown
  deleteTask(task: TaskRecord): unknown
}

const IMPORTANT = { important: true }

/**
 * Milestones depend on the lock of the project itself, whatever the type of task; the list below
 * asks for the lock of the parent that fits the type.
 */
const forMilestones = ({ taskType, locks }: Place) =>
  getMilestonePermissions(taskType, locks.isProjectLocked())
const forList = ({ taskType, locks }: Place) =>
  getListPermissions(taskType, locks.isParentProjectLocked(taskType))

/**
 * Shared by the menus of the list and of a milestone, so both need the same permission. Null means
 * that the new task gets no milestone.
 */
const createTaskEntry = (page: TaskListPage, milestone: MilestoneRecord | null) =>
  menuEntry(
    'tasks.context.tasks.create.label',
    () => page.createTask(milestone),
    forList(page).createTask,
  )

/** Of the whole list. */
export function buildListOptions(page: TaskListPage) {
  // The locks are read while the menu is built, so a menu has to be built anew once the project is
  // finished or reopened.
  const { taskType, locks } = page
  const isProject = taskType === TaskType.PROJECT
  const isAsset = taskType === TaskType.ASSET
  // Where a condition stands before an action, menuEntry gets false in place of a function. For a
  // project that covers the removal of an asset; for an asset, editing and deleting the project;
  // for a template, all three and the download.
  return [
    ...menuEntry(
      'tasks.context.milestones.create.label',
      () => page.createMilestone(),
      forMilestones(page).create,
    ),
    ...createTaskEntry(page, null),
    ...menuEntry(
      'tasks.context.tasks.import.label',
      isWebBuild() && (() => page.importPlan()),
      forList(page).importPlan,
    ),
    ...menuEntry(
      'tasks.context.tasks.export.label',
      isWebBuild() && (() => page.exportPlan()),
      forList(page).exportPlan,
    ),
    ...menuEntry(
      'requirements.files.list.context.download.all.label',
      (isProject || isAsset) && (() => page.downloadFiles()),
      getFilesPermission(taskType),
    ),
    ...(isProject || isAsset ? page.timeExport : []),
    ...menuEntry(
      'projects.home.context.edit.label',
      isProject && (() => page.editProject()),
      'project_data_edit',
    ),
    ...menuEntry(
      'tasks.context.project.assets.remove.label',
      isAsset && (() => page.removeAsset()),
      whenLocked(locks.isAssetProjectLocked(), 'project_assets_delete'),
      IMPORTANT,
    ),
    ...menuEntry(
      'projects.home.context.delete.label',
      isProject && (() => page.deleteProject()),
      whenLocked(locks.isProjectLocked(), 'project_data_delete'),
      IMPORTANT,
    ),
  ]
}

/** Of one milestone, or of the tasks without one. */
export function buildMilestoneOptions(page: TaskListPage, milestone: MilestoneRecord) {
  const { taskType } = page
  // The tasks without a milestone are shown under a placeholder, which is no real record. It can
  // be neither edited nor deleted, and a task created from it gets null as its milestone.
  const isPlaceholder = milestone.id === PLACEHOLDER_MILESTONE.id
  // Editing needs the same permission as creating. Deletion has its own and is not given for an
  // asset, even when the milestone is real.
  return [
    ...menuEntry(
      'milestones.context.edit.label',
      !isPlaceholder && (() => page.editMilestone(milestone)),
      forMilestones(page).create,
    ),
    ...createTaskEntry(page, isPlaceholder ? null : milestone),
    // Nobody works on the tasks of a template, so they have no files.
    ...menuEntry(
      'requirements.files.list.context.download.all.label',
      taskType !== TaskType.TEMPLATE && (() => page.downloadMilestoneFiles(milestone)),
      getFilesPermission(taskType),
    ),
    ...menuEntry(
      'milestones.context.delete.label',
      !isPlaceholder && taskType !== TaskType.ASSET && (() => page.deleteMilestone(milestone)),
      forMilestones(page).delete,
      IMPORTANT,
    ),
  ]
}

type OneTask = Pick<TaskRecord, 'status' | 'isPrivate'>

/**
 * Three things decide: the type, whether this task or what it belongs to is locked, and whether
 * the task is private.
 */
export const forTask = ({ taskType, locks }: Place, task: OneTask) =>
  getTaskPermissions(taskType, locks.isParentTaskLocked(taskType, task), task.isPrivate)

/**
 * The action comes from the caller, as the list and the task's own page delete in their own ways,
 * but the label and the permission stay the same.
 */
export const deleteTaskEntry = (place: Place, task: OneTask, deleteTask: () => unknown) =>
  menuEntry(
    'tasks.details.context.delete.label',
    deleteTask,
    forTask(place, task).canDelete,
    IMPORTANT,
  )

/** Of one task. */
export function buildTaskOptions(page: TaskListPage, task: TaskRecord) {
  // The task is bound into both actions, so the menu keeps working on the one it was opened for.
  const { taskType } = page
  return [
    ...menuEntry(
      'tasks.details.context.download.files.label',
      taskType !== TaskType.TEMPLATE && (() => page.downloadTaskFiles(task)),
      getFilesPermission(taskType),
    ),
    ...deleteTaskEntry(page, task, () => page.deleteTask(task)),
  ]
}
