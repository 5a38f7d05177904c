import { defineSlice } from '~/state/define-slice'
import {
  assetTaskReduxItem,
  assetTaskRouterState,
  projectTaskReduxItem,
  projectTaskRouterState,
  templateTaskReduxItem,
  templateTaskRouterState,
} from './items'
import { assetTaskList, projectTaskList, templateTaskList } from './lists'
import { createTaskDialogs, updateTaskDialogs } from './task-dialogs'

export const tasksSlice = defineSlice('tasks', [
  assetTaskReduxItem,
  assetTaskRouterState,
  assetTaskList,
  projectTaskReduxItem,
  projectTaskRouterState,
  projectTaskList,
  templateTaskReduxItem,
  templateTaskRouterState,
  templateTaskList,
  ...Object.values(createTaskDialogs),
  ...Object.values(updateTaskDialogs),
])
