import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import {
  ASSET_LIST_PREFIX,
  ASSET_TASK_COLLECTION,
  PROJECT_LIST_PREFIX,
  TASK_COLLECTION,
  TEMPLATE_LIST_PREFIX,
} from '~/tasks/names'
import { TaskType } from '~/tasks/task-type'
import { getAssetTasks, getProjectTasks, getTemplateTasks } from './selectors'
import { makeTaskList } from './task-list'

export const projectTaskList = makeTaskList({
  taskType: TaskType.PROJECT,
  prefix: PROJECT_LIST_PREFIX,
  getState: getProjectTasks,
  parentPath: PROJECT_COLLECTION,
  resourcePath: TASK_COLLECTION,
  childPath: 'project-tasks',
})

export const templateTaskList = makeTaskList({
  taskType: TaskType.TEMPLATE,
  prefix: TEMPLATE_LIST_PREFIX,
  getState: getTemplateTasks,
  parentPath: PROJECT_COLLECTION,
  resourcePath: TASK_COLLECTION,
  childPath: 'template-tasks',
})

/** Of an asset within a project. */
export const assetTaskList = makeTaskList({
  taskType: TaskType.ASSET,
  prefix: ASSET_LIST_PREFIX,
  getState: getAssetTasks,
  parentPath: ASSET_PROJECT_COLLECTION,
  resourcePath: ASSET_TASK_COLLECTION,
  childPath: 'asset-tasks',
})

const LISTS = {
  [TaskType.PROJECT]: projectTaskList,
  [TaskType.TEMPLATE]: templateTaskList,
  [TaskType.ASSET]: assetTaskList,
}

export const getTaskList = (taskType: TaskType) => LISTS[taskType]
export const getTaskListActions = (taskType: TaskType) => getTaskList(taskType).actions
