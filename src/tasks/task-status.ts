/** How far a task, a requirement or a file has come, in the order in which choices list them. */
export const TaskStatus = {
  cancelled: 'cancelled',
  pending: 'pending',
  in_progress: 'in_progress',
  submitted: 'submitted',
  /** Set by the server alone: a part of the work was rejected. */
  has_rejection: 'has_rejection',
  rejected: 'rejected',
  approved: 'approved',
} as const

export type TaskStatus = (typeof TaskStatus)[keyof typeof TaskStatus]

export const TASK_STATUSES = Object.values(TaskStatus)

export const isTaskStatus = (value: unknown): value is TaskStatus =>
  TASK_STATUSES.some((status) => status === value)

const PERMISSIONS = new Map<unknown, string>([
  ['pending', 'task_status_submit'],
  ['in_progress', 'task_status_submit'],
  ['submitted', 'task_status_submit'],
  ['cancelled', 'task_status_approve'],
  ['rejected', 'task_status_approve'],
  ['approved', 'task_status_approve'],
])

/** What a member must be allowed to do to give a project's or template's task the status. */
export const getStatusPermission = (status: unknown) => PERMISSIONS.get(status)

/** The same for the task of an asset. */
export function getAssetStatusPermission(status: unknown) {
  const permission = getStatusPermission(status)
  return permission && `asset_${permission}`
}
