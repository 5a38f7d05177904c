import { TaskType } from '~/tasks/task-type'

const TASK_PREFIXES = {
  [TaskType.PROJECT]: '',
  [TaskType.TEMPLATE]: 'template_',
  [TaskType.ASSET]: 'asset_',
}
const LIST_PREFIXES = {
  [TaskType.PROJECT]: 'project_',
  [TaskType.TEMPLATE]: 'project_template_',
  [TaskType.ASSET]: 'asset_project_',
}

/** Stands before the names of permissions that each kind of task has for itself. */
export const permissionPrefix = (taskType: TaskType) => TASK_PREFIXES[taskType]

/** The name of a permission for a whole list of tasks, such as "tasks_import". */
export const getTasksPermission = (taskType: TaskType, permission: string) =>
  LIST_PREFIXES[taskType] + permission
