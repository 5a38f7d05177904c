/** Finished work is locked: changes to it, and to all below it, need permissions of their own. */
const hasStatusOf =
  (...statuses: string[]) =>
  (record?: { status?: string | null } | null) =>
    statuses.includes(record?.status ?? '')

/** For projects, and for assets in them. */
export const isCompletableLocked = hasStatusOf('complete', 'cancelled')
/** For tasks and requirements. */
export const isApprovableLocked = hasStatusOf('approved', 'cancelled')
export const isLockedStatus = (status?: string | null) =>
  isCompletableLocked({ status }) || isApprovableLocked({ status })
