import { catchError, defer, map, of, startWith } from 'rxjs'
import type { RoleData } from '~/auth/permissions/role-data'
import { permissionPrefix } from '~/auth/permissions/task-permission-names'
import { whenLocked } from '~/core-components/overlays/context-menu'
import { getLinkId } from '~/core-utilities/links'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import { getDomainLink } from '~/domain/redux-utils'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/tasks/logger'
import { TaskType } from '~/tasks/task-type'

const logger = buildLogger('controllers')

/** The permission that each action on a task needs; what has none is not for this kind of task. */
export const getViewActions = (taskType: TaskType) => (roleData: RoleData) => {
  const { projectIsLocked, assetProjectIsLocked, assetTaskIsLocked, taskIsLocked } = roleData
  const isTemplate = taskType === TaskType.TEMPLATE
  const isAsset = taskType === TaskType.ASSET
  // Whether the template's task is finished says nothing of the work on an asset.
  const isLocked = Boolean(
    projectIsLocked || (isAsset ? assetProjectIsLocked || assetTaskIsLocked : taskIsLocked),
  )
  const own = isAsset ? 'asset_' : ''
  const data = isTemplate && !roleData.taskIsPrivate ? 'template_' : own
  return {
    canAddReq: whenLocked(isLocked, `${permissionPrefix(taskType)}task_requirements_create`),
    canDownloadFiles: `${own}task_fulfillments_view`,
    canEdit: `${data}task_data_edit`,
    canViewAccess: `${own}task_access_view`,
    canEditSchedule: isTemplate ? null : `${own}task_schedule_edit`,
    canOverrideSchedule: isTemplate ? null : `${own}task_schedule_override`,
    canDelete: whenLocked(isLocked, `${data}task_data_delete`),
    canApprove: `${own}task_status_approve`,
  }
}

/** All that decides what the member may do with a task. */
export function watchTaskRoleData(
  streams: Services['rxPermissionsService'],
  taskType: TaskType,
  task: object,
) {
  if (taskType !== TaskType.ASSET) return streams.buildUserTaskRoleData$(of(task))
  // Offline, the template's task may not be on the device.
  const parent$ = defer(() => getDomainLink(task, 'task')).pipe(
    catchError(errorHandler(logger, 'The task of the template is not known')),
  )
  return streams.buildUserAssetTaskRoleData$(of(task), getLinkId(task, 'task') ? parent$ : null)
}

/** What the member may do with a task, beginning with nothing until it is known. */
export function watchTaskRights(
  streams: Services['rxPermissionsService'],
  taskType: TaskType,
  task: object,
) {
  const buildState = taskType === TaskType.ASSET ? streams.assetTaskStateFn : streams.taskStateFn
  return watchTaskRoleData(streams, taskType, task).pipe(
    map(buildState(getViewActions(taskType))),
    startWith(streams.initialState()),
  )
}
