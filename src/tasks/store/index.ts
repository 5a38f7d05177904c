/*
 * Joins all that the store keeps of tasks into one slice: an item, a route state and a list for
 * each task type, the dialogs, and the kept statuses with the epics that send them.
 */
import { defineSlice, ownPart } from '~/state/define-slice'
import {
  assetTaskReduxItem,
  assetTaskRouterState,
  projectTaskReduxItem,
  projectTaskRouterState,
  templateTaskReduxItem,
  templateTaskRouterState,
} from './items'
import { keptStatuses } from './kept-statuses'
import { forgetTakenStatuses, sendKeptStatuses, settlePartsFirst } from './kept-statuses-epics'
import { assetTaskList, projectTaskList, templateTaskList } from './lists'
import { getKeptStatuses } from './selectors'
import { createTaskDialogs, updateTaskDialogs } from './task-dialogs'

/**
 * settlePartsFirst gives no actions, but running it is what registers its check with beforeStatus.
 */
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
  ownPart(getKeptStatuses, keptStatuses),
  settlePartsFirst,
  sendKeptStatuses,
  forgetTakenStatuses,
])
