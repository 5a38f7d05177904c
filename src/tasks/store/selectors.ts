import type { ReduxObservableItemState } from '~/state/items/item-state'
import type { RootState } from '~/state/root-state'
import type {
  ASSET_ITEM_NAME,
  ASSET_LIST_NAME,
  PROJECT_ITEM_NAME,
  PROJECT_LIST_NAME,
  TEMPLATE_ITEM_NAME,
  TEMPLATE_LIST_NAME,
} from '~/tasks/names'
import type { TaskRecord } from '~/tasks/task-record'
import type { TaskListState } from './task-list'

export interface TasksState {
  [PROJECT_LIST_NAME]: TaskListState
  [TEMPLATE_LIST_NAME]: TaskListState
  [ASSET_LIST_NAME]: TaskListState
  [PROJECT_ITEM_NAME]: ReduxObservableItemState<TaskRecord>
  [TEMPLATE_ITEM_NAME]: ReduxObservableItemState<TaskRecord>
  [ASSET_ITEM_NAME]: ReduxObservableItemState<TaskRecord>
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
