/*
 * Builds one task list for each kind of task and finds a list, or its actions, by that kind.
 * Project and template tasks share their parent and resource collections, so only the task type,
 * the selector and the child path tell their lists apart.
 */
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import { TaskType } from '~/tasks/task-type'
import { getAssetTasks, getProjectTasks, getTemplateTasks } from './selectors'
import { makeTaskList } from './task-list'

export const projectTaskList = makeTaskList({
  taskType: TaskType.PROJECT,
  place: getProjectTasks,
  parentPath: PROJECT_COLLECTION,
  resourcePath: TASK_COLLECTION,
  childPath: 'project-tasks',
})

export const templateTaskList = makeTaskList({
  taskType: TaskType.TEMPLATE,
  place: getTemplateTasks,
  parentPath: PROJECT_COLLECTION,
  resourcePath: TASK_COLLECTION,
  childPath: 'template-tasks',
})

/** Of an asset within a project. */
export const assetTaskList = makeTaskList({
  taskType: TaskType.ASSET,
  place: getAssetTasks,
  parentPath: ASSET_PROJECT_COLLECTION,
  resourcePath: ASSET_TASK_COLLECTION,
  childPath: 'asset-tasks',
})

/**
 * The lookup in getTaskList has no fallback, so a kind needs its entry here to have a list.
 */
const LISTS = {
  [TaskType.PROJECT]: projectTaskList,
  [TaskType.TEMPLATE]: templateTaskList,
  [TaskType.ASSET]: assetTaskList,
}

export const getTaskList = (taskType: TaskType) => LISTS[taskType]
export const getTaskListActions = (taskType: TaskType) => getTaskList(taskType).actions
