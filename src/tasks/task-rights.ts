import { catchError, defer, map, of, startWith } from 'rxjs'
import type { RoleData } from '~/auth/permissions/role-data'
import { getLinkId } from '~/core-utilities/links'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import { getDomainLink } from '~/domain/redux-utils'
import type { Services } from '~/platform/services'
import { isWorkLocked } from '~/projects/locks'
import { buildLogger } from '~/tasks/logger'
import { getTaskPermissions } from '~/tasks/task-permissions'
import { TaskType } from '~/tasks/task-type'

const logger = buildLogger('controllers')

/** The permission that each action on a task needs, by where the task stands. */
export const getViewActions = (taskType: TaskType) => (roleData: RoleData) =>
  getTaskPermissions(taskType, isWorkLocked(taskType, roleData), roleData.taskIsPrivate)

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
