import { getTasksPermission, permissionPrefix } from '~/auth/permissions/task-permission-names'
import { whenLocked } from '~/core-components/overlays/context-menu'
import { TaskType } from './task-type'

// The names of the permissions for all that members do with tasks. Finished work has some of its own.

/** To take along the files that were handed in. */
export const getFilesPermission = (taskType: TaskType) =>
  `${permissionPrefix(taskType)}task_fulfillments_view`

/** In a list of tasks. */
export const getListPermissions = (taskType: TaskType, isLocked: boolean) => ({
  createTask: whenLocked(isLocked, `${permissionPrefix(taskType)}task_data_create`),
  importPlan: whenLocked(isLocked, getTasksPermission(taskType, 'tasks_import')),
  exportPlan: getTasksPermission(taskType, 'tasks_view'),
})

/** Milestones are the project's, or those of its template, which the tasks of assets share. */
export function getMilestonePermissions(taskType: TaskType, isProjectLocked: boolean) {
  const prefix = taskType === TaskType.PROJECT ? '' : 'template_'
  return {
    create: whenLocked(isProjectLocked, `${prefix}milestone_data_create`),
    delete: whenLocked(isProjectLocked, `${prefix}milestone_data_delete`),
  }
}

/** On one task; what has none is not for this kind of task. */
export function getTaskPermissions(taskType: TaskType, isLocked: boolean, isPrivate = false) {
  const isTemplate = taskType === TaskType.TEMPLATE
  const own = taskType === TaskType.ASSET ? 'asset_' : ''
  const data = isTemplate && !isPrivate ? 'template_' : own
  return {
    canAddReq: whenLocked(isLocked, `${permissionPrefix(taskType)}task_requirements_create`),
    canDownloadFiles: getFilesPermission(isTemplate ? TaskType.PROJECT : taskType),
    canEdit: `${data}task_data_edit`,
    canViewAccess: `${own}task_access_view`,
    canEditSchedule: isTemplate ? null : `${own}task_schedule_edit`,
    canOverrideSchedule: isTemplate ? null : `${own}task_schedule_override`,
    canDelete: whenLocked(isLocked, `${data}task_data_delete`),
    canApprove: `${own}task_status_approve`,
  }
}
