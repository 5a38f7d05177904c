/*
 * Selects the parts of the tasks state: lists, shown tasks, dialogs and kept statuses. The
 * selectors are also handed to the factories of lists and dialogs as the place where these keep
 * their state, so reader and writer share one name. Two maps find a selector by the kind of task.
 */
import type { ReduxObservableItemState } from '~/state/items/item-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import { KEPT_STATUSES_NAME } from '~/tasks/names'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import type { KeptStatuses } from './kept-statuses'
import type { TaskListState } from './task-list'

/** Where a new task belongs, and the milestone that its form begins with. */
export interface NewTaskPlace {
  orgId: string
  projectId: string
  /** Of an asset's task. */
  assetProjectId?: string
  /**
   * Its milestone counts only as long as the form hands over none of its own, not even null.
   */
  model?: Partial<Pick<TaskRecord, 'milestone'>>
}

type TaskState = ReduxObservableItemState<TaskRecord>
type CreateTaskState = RequestModalState<NewTaskPlace>
type UpdateTaskState = RequestModalState<{ model: TaskRecord }>

/**
 * Merged into the interface of the root state. As tasks is a plain object here, the type of a part
 * rests on the type argument given to part below.
 */
declare module '~/state/root-state' {
  interface RootState {
    tasks: object
  }
}

export const getState = ({ tasks }: RootState) => tasks

const part = partsOf(getState)

export const getProjectTasks = part<TaskListState>('projectTaskList')
export const getTemplateTasks = part<TaskListState>('templateTaskList')
export const getAssetTasks = part<TaskListState>('assetTaskList')
/**
 * For code that knows a task only by its kind, as is SHOWN_TASKS.
 */
export const TASK_LISTS = {
  [TaskType.PROJECT]: getProjectTasks,
  [TaskType.TEMPLATE]: getTemplateTasks,
  [TaskType.ASSET]: getAssetTasks,
}

/** The task on the screen, by its kind. */
export const getProjectTask = part<TaskState>('projectTask')
export const getTemplateTask = part<TaskState>('templateTask')
export const getAssetTask = part<TaskState>('assetTask')
export const SHOWN_TASKS = {
  [TaskType.PROJECT]: getProjectTask,
  [TaskType.TEMPLATE]: getTemplateTask,
  [TaskType.ASSET]: getAssetTask,
}

/**
 * A dialog that creates holds the place of the new task, one that updates holds the task itself as
 * its model.
 */
export const getCreateProjectTask = part<CreateTaskState>('createProjectTask')
export const getCreateTemplateTask = part<CreateTaskState>('createTemplateTask')
export const getCreateAssetTask = part<CreateTaskState>('createAssetTask')
export const getUpdateProjectTask = part<UpdateTaskState>('updateProjectTask')
export const getUpdateTemplateTask = part<UpdateTaskState>('updateTemplateTask')
export const getUpdateAssetTask = part<UpdateTaskState>('updateAssetTask')

/** Statuses that were chosen and that their records do not show yet. */
export const getKeptStatuses = part<KeptStatuses>(
  KEPT_STATUSES_NAME,
  `@@tasks/${KEPT_STATUSES_NAME}`,
)
