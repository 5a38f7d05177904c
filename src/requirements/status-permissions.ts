import type { RoleData } from '~/auth/permissions/role-data'
import { whenLocked } from '~/core-components/overlays/context-menu'
import { isWorkLocked } from '~/projects/locks'
import { findTraits, TASK_STATUSES, type TaskStatus } from '~/tasks/task-status'
import { TaskType } from '~/tasks/task-type'

const PERMISSIONS = {
  submit: 'requirement_submission_edit',
  approve: 'requirement_approval_edit',
}

const ofAsset = (find: (status: unknown) => string | undefined) => (status: unknown) => {
  const permission = find(status)
  return permission && `asset_${permission}`
}

/** What a member must be allowed to do to give a requirement the status; nobody may without one. */
export function getStatusPermission(status: unknown) {
  const { setBy } = findTraits(status)
  return setBy && PERMISSIONS[setBy]
}
export const getAssetStatusPermission = ofAsset(getStatusPermission)

/** The same to add a file while it has the status. */
export function canAddFile(status: unknown) {
  const { filesBy } = findTraits(status)
  return filesBy && PERMISSIONS[filesBy]
}
export const canAddAssetFile = ofAsset(canAddFile)

type HasPermission = (permission: string) => boolean

/** What a member must be allowed to do to add a file to a requirement; null where nobody may. */
export function getAddFilePermission(
  roleData: Partial<RoleData>,
  status: string | null | undefined,
  taskType: TaskType,
) {
  const permission = (taskType === TaskType.ASSET ? canAddAssetFile : canAddFile)(status)
  return permission ? whenLocked(isWorkLocked(taskType, roleData, status), permission) : null
}

/**
 * Whether the member may add a file to a requirement of the status. While their rights aren't known yet
 * the answer is yes: whoever sends anything waits for them.
 */
export function checkCanAddFile(
  hasPermission: HasPermission | null | undefined,
  roleData: Partial<RoleData> | null | undefined,
  status: string | null | undefined,
  taskType: TaskType = TaskType.PROJECT,
) {
  if (!hasPermission || !roleData) return true
  const permission = getAddFilePermission(roleData, status, taskType)
  return permission ? hasPermission(permission) : false
}

/** The answers for requirements of every status. */
export const calcUploadFileByStatus = (
  data: { hasPermission?: HasPermission; roleData?: Partial<RoleData> } | null,
  taskType?: TaskType,
) =>
  Object.fromEntries(
    TASK_STATUSES.map((status) => [
      status,
      checkCanAddFile(data?.hasPermission, data?.roleData, status, taskType),
    ]),
  ) as Record<TaskStatus, boolean>
