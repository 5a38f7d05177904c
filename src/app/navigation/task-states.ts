import { TaskType } from '~/tasks/task-type'
import {
  assetTasksStates,
  projectTasksStates,
  type RouterTaskStates,
  templateTasksStates,
} from './state-names'

/** The pages of each kind of tasks. */
export const TASK_STATES: Readonly<Record<TaskType, RouterTaskStates>> = {
  [TaskType.PROJECT]: projectTasksStates,
  [TaskType.TEMPLATE]: templateTasksStates,
  [TaskType.ASSET]: assetTasksStates,
}
