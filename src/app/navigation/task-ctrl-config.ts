import { TaskType } from '~/tasks/task-type'
import { assetTasksStates, projectTasksStates, templateTasksStates } from './state-names'

/** Tells the screens that all kinds of tasks share which kind they serve. */
export interface TaskCtrlConfig {
  taskType: TaskType
  /** The class of such a task, by its registered name. */
  modelDomain: 'TaskDomain' | 'AssetTaskDomain'
  /** Where the way back from a task leads. */
  taskListState: string
  /** Where the way back from a requirement leads. */
  taskDetailsState: string
  /** The page with the files of one requirement; only for the pages of a task's requirements. */
  fileUploadState?: string | null
}

export const projectTasksCtrlConfig: TaskCtrlConfig = {
  taskType: TaskType.PROJECT,
  modelDomain: 'TaskDomain',
  taskListState: projectTasksStates.tasks,
  taskDetailsState: projectTasksStates.requirements,
}

export const templateTasksCtrlConfig: TaskCtrlConfig = {
  taskType: TaskType.TEMPLATE,
  modelDomain: 'TaskDomain',
  taskListState: templateTasksStates.tasks,
  taskDetailsState: templateTasksStates.requirements,
}

export const assetTasksCtrlConfig: TaskCtrlConfig = {
  taskType: TaskType.ASSET,
  modelDomain: 'AssetTaskDomain',
  taskListState: assetTasksStates.tasks,
  taskDetailsState: assetTasksStates.requirements,
}

export {
  assetTasksCtrlConfig as assetProjectCtrlConfig,
  assetTasksCtrlConfig as assetRequirementCtrlConfig,
  projectTasksCtrlConfig as projectCtrlConfig,
  projectTasksCtrlConfig as projectRequirementCtrlConfig,
  templateTasksCtrlConfig as projectTemplateCtrlConfig,
}
