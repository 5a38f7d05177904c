/*
 * Builds the menu on the page of a single task from the page's own actions. Permissions come from
 * the same helpers as in the menus of the list, so a task can be deleted under equal conditions in
 * both places.
 */
import { type MenuEntry, menuEntry } from '~/core-components/overlays/context-menu'
import type { ParentStatusService } from '~/projects/parent-status-service'
import { getFilesPermission } from '~/tasks/task-permissions'
import type { TaskRecord } from '~/tasks/task-record'
import type { TaskType } from '~/tasks/task-type'
import { deleteTaskEntry, forTask } from './task-list-menus'

interface TaskMenu {
  taskType: TaskType
  locks: ParentStatusService
  task: Pick<TaskRecord, 'status' | 'isPrivate'>
  /**
   * These are handed on as bare functions, without their object, so they must not rely on "this".
   */
  actions: {
    addFileRequirement(): unknown
    addFormRequirement(): unknown
    downloadFiles(): unknown
    /** Where the app offers it. */
    timeExport: MenuEntry[]
    deleteTask(): unknown
  }
}

/** Of the task whose page it is. */
export function buildTaskMenu({ taskType, locks, task, actions }: TaskMenu) {
  // One permission covers both kinds of requirement; deleteTaskEntry works out its own from the
  // same task.
  const { canAddReq } = forTask({ taskType, locks }, task)
  return [
    ...menuEntry('tasks.details.context.addreq.file.label', actions.addFileRequirement, canAddReq),
    ...menuEntry('tasks.details.context.addreq.form.label', actions.addFormRequirement, canAddReq),
    ...menuEntry(
      'tasks.details.context.download.files.label',
      actions.downloadFiles,
      getFilesPermission(taskType),
    ),
    ...actions.timeExport,
    ...deleteTaskEntry({ taskType, locks }, task, actions.deleteTask),
  ]
}
