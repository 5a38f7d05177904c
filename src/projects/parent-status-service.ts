/*
 * Answers whether a project, asset, task or requirement is locked, reading the current project and
 * asset from the store at each call. The shorthands for tasks and requirements hand over to the
 * isParent methods with a fixed task type, and these combine the locks above the record with its
 * own status through isWorkLocked. Only the async path loads anything, namely the task behind a
 * requirement.
 */
import { getAssetProject, getProject } from '~/app/model/selectors'
import { getDomainLink } from '~/domain/redux-utils'
import { injectable, type Services } from '~/platform/services'
import { TaskType } from '~/tasks/task-type'
import { isApprovableLocked, isCompletableLocked, isWorkLocked } from './locks'

const { PROJECT, ASSET } = TaskType

type Lockable = { status?: string | null } | null

/**
 * Whether finished work locks a record, by its own status or by that of the current project and asset
 * above it. Permissions for what is locked end with "_locked".
 */
export class ParentStatusService {
  /**
   * The same key stands in the Services interface below and in $inject lists, so they change
   * together.
   */
  static readonly SERVICE_NAME = 'parentStatusService'

  constructor(private readonly store: Pick<Services['$ngRedux'], 'getState'>) {}

  /**
   * The default applies when the argument is left out or undefined; null is taken as given and
   * counts as not locked.
   */
  isProjectLocked(project: Lockable = getProject(this.store.getState())) {
    return isCompletableLocked(project)
  }

  isAssetProjectLocked(assetProject: Lockable = getAssetProject(this.store.getState())) {
    return this.isProjectLocked() || isCompletableLocked(assetProject)
  }

  isTaskLocked(task?: Lockable) {
    return this.isParentTaskLocked(PROJECT, task)
  }

  isAssetTaskLocked(assetTask?: Lockable) {
    return this.isParentTaskLocked(ASSET, assetTask)
  }

  isReqLocked(task?: Lockable, req?: Lockable) {
    return this.isParentReqLocked(PROJECT, task, req)
  }

  isAssetReqLocked(task?: Lockable, req?: Lockable) {
    return this.isParentReqLocked(ASSET, task, req)
  }

  isReqLockedAsync(req: Lockable) {
    return this.isParentReqLockedAsync(PROJECT, req)
  }

  isAssetReqLockedAsync(req: Lockable) {
    return this.isParentReqLockedAsync(ASSET, req)
  }

  isParentProjectLocked(taskType: TaskType) {
    return this.isParentTaskLocked(taskType)
  }

  isParentTaskLocked(taskType: TaskType, task?: Lockable) {
    const isLocked = isApprovableLocked(task)
    // One answer fills both task flags, as isWorkLocked reads just the one that fits the type;
    // assetProjectIsLocked counts for ASSET alone.
    return isWorkLocked(taskType, {
      projectIsLocked: this.isProjectLocked(),
      assetProjectIsLocked: this.isAssetProjectLocked(),
      taskIsLocked: isLocked,
      assetTaskIsLocked: isLocked,
    })
  }

  isParentReqLocked(taskType: TaskType, task?: Lockable, req?: Lockable) {
    return this.isParentTaskLocked(taskType, task) || isApprovableLocked(req)
  }

  /** Reads the task of the requirement, unless what is above it has decided already. */
  async isParentReqLockedAsync(taskType: TaskType, req: Lockable) {
    if (this.isParentProjectLocked(taskType)) return true
    const task = await getDomainLink(req, taskType === ASSET ? 'assetTask' : 'task')
    // The project and asset are read again here, so a change during the load counts.
    return this.isParentReqLocked(taskType, task as Lockable, req)
  }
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
