import {
  assetTasksStates,
  projectTasksStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import { TaskType } from '~/tasks/task-type'
import { buildReqList } from './requirement-list'
import {
  getAssetRequirementList,
  getProjectRequirementList,
  getTemplateRequirementList,
} from './selectors'

export const projectReqList = buildReqList({
  taskType: TaskType.PROJECT,
  place: getProjectRequirementList,
  parentPath: 'project-tasks',
  collection: TASK_COLLECTION,
  viewName: projectTasksStates.requirements,
})

export const templateReqList = buildReqList({
  taskType: TaskType.TEMPLATE,
  place: getTemplateRequirementList,
  parentPath: 'template-tasks',
  collection: TASK_COLLECTION,
  viewName: templateTasksStates.requirements,
})

export const assetReqList = buildReqList({
  taskType: TaskType.ASSET,
  place: getAssetRequirementList,
  parentPath: 'asset-tasks',
  collection: ASSET_TASK_COLLECTION,
  viewName: assetTasksStates.requirements,
})

const LISTS = {
  [TaskType.PROJECT]: projectReqList,
  [TaskType.TEMPLATE]: templateReqList,
  [TaskType.ASSET]: assetReqList,
}

export const getReqList = (taskType: TaskType) => LISTS[taskType]

export const assetRequirementListActions = assetReqList.actions
export const projectRequirementListActions = projectReqList.actions
export const templateRequirementListActions = templateReqList.actions
