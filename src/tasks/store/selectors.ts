import type { ReduxObservableItemState } from '~/state/items/item-state'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import type { RootState } from '~/state/root-state'
import type {
  ASSET_ITEM_NAME,
  ASSET_LIST_NAME,
  CREATE_ASSET_TASK_NAME,
  CREATE_PROJECT_TASK_NAME,
  CREATE_TEMPLATE_TASK_NAME,
  PROJECT_ITEM_NAME,
  PROJECT_LIST_NAME,
  TEMPLATE_ITEM_NAME,
  TEMPLATE_LIST_NAME,
  UPDATE_ASSET_TASK_NAME,
  UPDATE_PROJECT_TASK_NAME,
  UPDATE_TEMPLATE_TASK_NAME,
} from '~/tasks/names'
import type { TaskRecord } from '~/tasks/task-record'
import type { TaskListState } from './task-list'

/** Where a new task belongs, and the milestone that its form begins with. */
export interface NewTaskPlace {
  orgId: string
  projectId: string
  /** Of an asset's task. */
  assetProjectId?: string
  model?: Partial<Pick<TaskRecord, 'milestone'>>
}

type CreateTaskState = RequestModalState<NewTaskPlace>
type UpdateTaskState = RequestModalState<{ model: TaskRecord }>

export interface TasksState {
  [PROJECT_LIST_NAME]: TaskListState
  [TEMPLATE_LIST_NAME]: TaskListState
  [ASSET_LIST_NAME]: TaskListState
  [PROJECT_ITEM_NAME]: ReduxObservableItemState<TaskRecord>
  [TEMPLATE_ITEM_NAME]: ReduxObservableItemState<TaskRecord>
  [ASSET_ITEM_NAME]: ReduxObservableItemState<TaskRecord>
  [CREATE_PROJECT_TASK_NAME]: CreateTaskState
  [CREATE_TEMPLATE_TASK_NAME]: CreateTaskState
  [CREATE_ASSET_TASK_NAME]: CreateTaskState
  [UPDATE_PROJECT_TASK_NAME]: UpdateTaskState
  [UPDATE_TEMPLATE_TASK_NAME]: UpdateTaskState
  [UPDATE_ASSET_TASK_NAME]: UpdateTaskState
}

declare module '~/state/root-state' {
  interface RootState {
    tasks: TasksState
  }
}

export const getState = ({ tasks }: RootState) => tasks
export const getProjectTasks = (rootState: RootState) => getState(rootState).projectTaskList
export const getTemplateTasks = (rootState: RootState) => getState(rootState).templateTaskList
export const getAssetTasks = (rootState: RootState) => getState(rootState).assetTaskList
/** The task on the screen, by its kind. */
export const getProjectTask = (rootState: RootState) => getState(rootState).projectTask
export const getTemplateTask = (rootState: RootState) => getState(rootState).templateTask
export const getAssetTask = (rootState: RootState) => getState(rootState).assetTask

export const getCreateProjectTask = (rootState: RootState) => getState(rootState).createProjectTask
export const getCreateTemplateTask = (rootState: RootState) =>
  getState(rootState).createTemplateTask
export const getCreateAssetTask = (rootState: RootState) => getState(rootState).createAssetTask
export const getUpdateProjectTask = (rootState: RootState) => getState(rootState).updateProjectTask
export const getUpdateTemplateTask = (rootState: RootState) =>
  getState(rootState).updateTemplateTask
export const getUpdateAssetTask = (rootState: RootState) => getState(rootState).updateAssetTask
