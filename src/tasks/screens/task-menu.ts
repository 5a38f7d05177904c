import { permissionPrefix } from '~/auth/permissions/task-permission-names'
import { menuEntry, whenLocked } from '~/core-components/overlays/context-menu'
import { isWebBuild } from '~/core-utilities/build-target'
import type { ParentStatusService } from '~/projects/parent-status-service'
import type { TaskRecord } from '~/tasks/task-record'
import type { TaskType } from '~/tasks/task-type'
import { deleteTaskEntry, filesPermission } from './task-list-menus'

interface TaskMenu {
  taskType: TaskType
  locks: ParentStatusService
  task: Pick<TaskRecord, 'status' | 'isPrivate'>
  /** What is missing is not offered. */
  actions: {
    addFileRequirement?(): unknown
    addFormRequirement?(): unknown
    downloadFiles?(): unknown
    exportTimeData?(): unknown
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
    ...menuEntry(
      'tasks.details.context.export.timer.label',
      isWebBuild() && actions.exportTimeData,
    ),
    ...deleteTaskEntry({ taskType, locks }, task, actions.deleteTask),
  ]
}
