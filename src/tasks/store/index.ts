import { combineSlices } from '~/state/slices'
import {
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
import { TaskType } from '~/tasks/task-type'
import {
  assetTaskReduxItem,
  assetTaskRouterState,
  projectTaskReduxItem,
  projectTaskRouterState,
  templateTaskReduxItem,
  templateTaskRouterState,
} from './items'
import { assetTaskList, projectTaskList, templateTaskList } from './lists'
import type { TasksState } from './selectors'
import { createTaskDialogs, updateTaskDialogs } from './task-dialogs'

export const tasks = combineSlices<TasksState>({
  [PROJECT_LIST_NAME]: projectTaskList.reducers.reducer,
  [TEMPLATE_LIST_NAME]: templateTaskList.reducers.reducer,
  [ASSET_LIST_NAME]: assetTaskList.reducers.reducer,
  [PROJECT_ITEM_NAME]: projectTaskReduxItem.reducers.reducer,
  [TEMPLATE_ITEM_NAME]: templateTaskReduxItem.reducers.reducer,
  [ASSET_ITEM_NAME]: assetTaskReduxItem.reducers.reducer,
  [CREATE_PROJECT_TASK_NAME]: createTaskDialogs[TaskType.PROJECT].requestModal.reducers.reducer,
  [CREATE_TEMPLATE_TASK_NAME]: createTaskDialogs[TaskType.TEMPLATE].requestModal.reducers.reducer,
  [CREATE_ASSET_TASK_NAME]: createTaskDialogs[TaskType.ASSET].requestModal.reducers.reducer,
  [UPDATE_PROJECT_TASK_NAME]: updateTaskDialogs[TaskType.PROJECT].requestModal.reducers.reducer,
  [UPDATE_TEMPLATE_TASK_NAME]: updateTaskDialogs[TaskType.TEMPLATE].requestModal.reducers.reducer,
  [UPDATE_ASSET_TASK_NAME]: updateTaskDialogs[TaskType.ASSET].requestModal.reducers.reducer,
})

const dialogs = [...Object.values(createTaskDialogs), ...Object.values(updateTaskDialogs)]

export const epics = [
  ...assetTaskReduxItem.epics.epics,
  ...assetTaskRouterState.epics.epics,
  ...assetTaskList.epics.epics,
  ...projectTaskReduxItem.epics.epics,
  ...projectTaskRouterState.epics.epics,
  ...projectTaskList.epics.epics,
  ...templateTaskReduxItem.epics.epics,
  ...templateTaskRouterState.epics.epics,
  ...templateTaskList.epics.epics,
  ...dialogs.flatMap(({ requestModal }) => requestModal.epics.epics),
]

export const deleteErrors = [projectTaskList, templateTaskList, assetTaskList].map(
  ({ actions }) => actions.deleteItemError,
)
