import { permissionPrefix } from '~/auth/permissions/task-permission-names'
import { type MenuEntry, menuEntry, whenLocked } from '~/core-components/overlays/context-menu'
import type { ParentStatusService } from '~/projects/parent-status-service'
import type { TaskRecord } from '~/tasks/task-record'
import type { TaskType } from '~/tasks/task-type'
import { deleteTaskEntry, filesPermission } from './task-list-menus'

interface TaskMenu {
  taskType: TaskType
  locks: ParentStatusService
  task: Pick<TaskRecord, 'status' | 'isPrivate'>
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
  const addPermission = whenLocked(
    locks.isParentTaskLocked(taskType, task),
    `${permissionPrefix(taskType)}task_requirements_create`,
  )
  return [
    ...menuEntry(
      'tasks.details.context.addreq.file.label',
      actions.addFileRequirement,
      addPermission,
    ),
    ...menuEntry(
      'tasks.details.context.addreq.form.label',
      actions.addFormRequirement,
      addPermission,
    ),
    ...menuEntry(
      'tasks.details.context.download.files.label',
      actions.downloadFiles,
      filesPermission(taskType),
    ),
    ...actions.timeExport,
    ...deleteTaskEntry({ taskType, locks }, task, actions.deleteTask),
  ]
}
