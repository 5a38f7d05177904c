import {
  assetTasksStates,
  projectTasksStates,
  type RouterTaskStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import { ReduxItem } from '~/state/items/redux-item'
import { ReduxRouterState } from '~/state/items/redux-router-state'
import type { RootState } from '~/state/root-state'
import { logger } from '~/tasks/logger'
import {
  ASSET_ITEM_PREFIX,
  ASSET_TASK_COLLECTION,
  PROJECT_ITEM_PREFIX,
  TASK_COLLECTION,
  TEMPLATE_ITEM_PREFIX,
} from '~/tasks/names'
import type { TaskRecord } from '~/tasks/task-record'
import { getAssetTask, getProjectTask, getTemplateTask } from './selectors'
import { taskStorage } from './task-storage'

/** The route states that show one task. */
export const viewStatesOf = ({ activityFeed, requirements, timerLog }: RouterTaskStates) =>
  [activityFeed, requirements, timerLog].filter((name) => name !== undefined)

const buildItem = (
  prefix: string,
  collection: string,
  getState: (state: RootState) => ReduxObservableItemState<TaskRecord>,
) => {
  const itemPath = (id: string) => `${collection}/${id}`
  return new ReduxItem<TaskRecord>({
    ...BASE_REDUX_LIST_OPTIONS,
    prefix,
    getState,
    itemPath,
    itemSyncPath: itemPath,
    syncNotifier: buildInstanceSyncNotifier(collection),
    cacheOptions: { localForage: taskStorage, getKey: (id) => `${prefix}/${id}` },
    logger,
  })
}

const buildRouterState = (states: RouterTaskStates, reduxItem: ReduxItem<TaskRecord>) =>
  new ReduxRouterState<TaskRecord>({
    idParam: 'taskId',
    stateNames: viewStatesOf(states),
    noDataMessage: 'state.no.task.message',
    fallbackStateName: states.tasks,
    reduxItem,
    logger,
  })

export const projectTaskReduxItem = buildItem(PROJECT_ITEM_PREFIX, TASK_COLLECTION, getProjectTask)
export const projectTaskRouterState = buildRouterState(projectTasksStates, projectTaskReduxItem)

export const templateTaskReduxItem = buildItem(
  TEMPLATE_ITEM_PREFIX,
  TASK_COLLECTION,
  getTemplateTask,
)
export const templateTaskRouterState = buildRouterState(templateTasksStates, templateTaskReduxItem)

export const assetTaskReduxItem = buildItem(ASSET_ITEM_PREFIX, ASSET_TASK_COLLECTION, getAssetTask)
export const assetTaskRouterState = buildRouterState(assetTasksStates, assetTaskReduxItem)
