import { getAssetProject, getProject } from '~/app/model/selectors'
import { getDomainLink } from '~/domain/redux-utils'
import { injectable, type Services } from '~/platform/services'
import { TaskType } from '~/tasks/task-type'
import { isApprovableLocked, isCompletableLocked } from './locks'

type Lockable = { status?: string | null } | null

/**
 * Whether finished work locks a record, by its own status or by that of the current project and asset
 * above it. Permissions for what is locked end with "_locked".
 */
export class ParentStatusService {
  static readonly SERVICE_NAME = 'parentStatusService'

  constructor(private readonly store: Pick<Services['$ngRedux'], 'getState'>) {}

  isProjectLocked(project: Lockable = getProject(this.store.getState())) {
    return isCompletableLocked(project)
  }

  isAssetProjectLocked(assetProject: Lockable = getAssetProject(this.store.getState())) {
    return this.isProjectLocked() || isCompletableLocked(assetProject)
  }

  isTaskLocked(task?: Lockable) {
    return this.isProjectLocked() || isApprovableLocked(task)
  }

  isAssetTaskLocked(assetTask?: Lockable) {
    return this.isAssetProjectLocked() || isApprovableLocked(assetTask)
  }

  isReqLocked(task?: Lockable, req?: Lockable) {
    return this.isTaskLocked(task) || isApprovableLocked(req)
  }

  isAssetReqLocked(task?: Lockable, req?: Lockable) {
    return this.isAssetTaskLocked(task) || isApprovableLocked(req)
  }

  async isReqLockedAsync(req: Lockable) {
    return this.isProjectLocked() || isLockedIn(req, 'task')
  }

  async isAssetReqLockedAsync(req: Lockable) {
    return this.isAssetProjectLocked() || isLockedIn(req, 'assetTask')
  }

  isParentProjectLocked(taskType: TaskType) {
    return taskType === TaskType.ASSET ? this.isAssetProjectLocked() : this.isProjectLocked()
  }

  isParentTaskLocked(taskType: TaskType, task?: Lockable) {
    return taskType === TaskType.ASSET ? this.isAssetTaskLocked(task) : this.isTaskLocked(task)
  }

  isParentReqLocked(taskType: TaskType, task?: Lockable, req?: Lockable) {
    return taskType === TaskType.ASSET
      ? this.isAssetReqLocked(task, req)
      : this.isReqLocked(task, req)
  }

  isParentReqLockedAsync(taskType: TaskType, req: Lockable) {
    return taskType === TaskType.ASSET
      ? this.isAssetReqLockedAsync(req)
      : this.isReqLockedAsync(req)
  }
}

async function isLockedIn(req: Lockable, field: 'task' | 'assetTask') {
  const task = (await getDomainLink(req, field)) as Lockable
  return isApprovableLocked(task) || isApprovableLocked(req)
}

export const buildParentStatusService = injectable(
  ['$ngRedux'],
  ($ngRedux) => new ParentStatusService($ngRedux),
)

declare module '~/platform/services' {
  interface Services {
    parentStatusService: ParentStatusService
  }
}
