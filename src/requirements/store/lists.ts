/*
 * Creates one requirement list for each kind of task and offers them by name or by task type. The
 * lists are built once, so every caller of getReqList shares the same instance and its actions.
 */
import { TaskType } from '~/tasks/task-type'
import { buildReqList } from './requirement-list'

export const projectReqList = buildReqList(TaskType.PROJECT, 'project-tasks')
export const templateReqList = buildReqList(TaskType.TEMPLATE, 'template-tasks')
export const assetReqList = buildReqList(TaskType.ASSET, 'asset-tasks')

const LISTS = {
  [TaskType.PROJECT]: projectReqList,
  [TaskType.TEMPLATE]: templateReqList,
  [TaskType.ASSET]: assetReqList,
}

export const getReqList = (taskType: TaskType) => LISTS[taskType]

export const assetRequirementListActions = assetReqList.actions
export const projectRequirementListActions = projectReqList.actions
export const templateRequirementListActions = templateReqList.actions
