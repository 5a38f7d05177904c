/*
 * Tells in which collection a task is kept, going by its type.
 */
import { TaskType } from './task-type'

export const TASK_COLLECTION = 'tasks'
export const ASSET_TASK_COLLECTION = 'asset-tasks'
export const getTaskCollection = (taskType: TaskType) =>
  taskType === TaskType.ASSET ? ASSET_TASK_COLLECTION : TASK_COLLECTION

export const KEPT_STATUSES_NAME = 'keptStatuses'
