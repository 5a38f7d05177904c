import { findTraits } from '~/tasks/task-status'
import { TaskType } from '~/tasks/task-type'

// Finished work is locked: changes to it, and to all below it, need permissions of their own.

type Lockable = { status?: string | null } | null

/** For projects, and for assets in them. */
export const isCompletableLocked = (record?: Lockable) =>
  record?.status === 'complete' || record?.status === 'cancelled'
/** For tasks and requirements. */
export const isApprovableLocked = (record?: Lockable) =>
  Boolean(findTraits(record?.status).isLocked)
export const isLockedStatus = (status?: string | null) =>
  isCompletableLocked({ status }) || isApprovableLocked({ status })

/** Which of the records around some work are finished; what is absent is not. */
export interface LockFlags {
  projectIsLocked?: boolean
  assetProjectIsLocked?: boolean
  /** For an asset's task this speaks of the template's task that it was made from. */
  taskIsLocked?: boolean
  assetTaskIsLocked?: boolean
}

/**
 * Whether some work is locked by what is around it, or by a status of its own. Whether the template's task
 * is finished says nothing of the work on an asset.
 */
export const isWorkLocked = (
  taskType: TaskType,
  flags: LockFlags | null | undefined,
  ...own: (string | null | undefined)[]
) =>
  Boolean(
    flags?.projectIsLocked ||
      (taskType === TaskType.ASSET
        ? flags?.assetProjectIsLocked || flags?.assetTaskIsLocked
        : flags?.taskIsLocked),
  ) || own.some(isLockedStatus)
