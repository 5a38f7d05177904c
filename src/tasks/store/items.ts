import {
  assetTasksStates,
  projectTasksStates,
  type RouterTaskStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { keepCopies } from '~/core-utilities/storage'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { getAutoPrioritiesList, getPinnedPrioritiesList } from '~/priorities/store/selectors'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import { ReduxItem } from '~/state/items/redux-item'
import { ReduxRouterState } from '~/state/items/redux-router-state'
import { listItems } from '~/state/lists/item-maps'
import type { RootState } from '~/state/root-state'
import type { PartSelector } from '~/state/slice-parts'
import { logger } from '~/tasks/logger'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import { isTask } from '~/tasks/task-list-entry'
import type { TaskRecord } from '~/tasks/task-record'
import {
  getAssetTask,
  getAssetTasks,
  getProjectTask,
  getProjectTasks,
  getTemplateTask,
  getTemplateTasks,
} from './selectors'
import type { TaskListState } from './task-list'
import { taskStorage } from './task-storage'

/** The route states that show one task. */
export const viewStatesOf = ({ activityFeed, requirements, timerLog }: RouterTaskStates) =>
  [activityFeed, requirements, timerLog].filter((name) => name !== undefined)

/** From the list of tasks, or from the member's home. */
const findTask = (state: RootState, { list }: TaskListState, id: string) => {
  const entry = list[id]
  if (entry && isTask(entry)) return entry
  const pins = [getAutoPrioritiesList(state), getPinnedPrioritiesList(state)]
  const targets = pins.flatMap((pinned) => listItems(pinned.list).map(({ target }) => target))
  return targets.find((target): target is TaskRecord => target?.id === id)
}

const buildItem = (
  place: PartSelector<ReduxObservableItemState<TaskRecord>>,
  collection: string,
  getList: (state: RootState) => TaskListState,
) => {
  const itemPath = (id: string) => `${collection}/${id}`
  return new ReduxItem<TaskRecord>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    itemPath,
    itemSyncPath: itemPath,
    syncNotifier: buildInstanceSyncNotifier(collection),
    cacheOptions: keepCopies(place.prefix, taskStorage),
    findInLists: (state, id) => findTask(state, getList(state), id),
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

export const projectTaskReduxItem = buildItem(getProjectTask, TASK_COLLECTION, getProjectTasks)
export const projectTaskRouterState = buildRouterState(projectTasksStates, projectTaskReduxItem)

export const templateTaskReduxItem = buildItem(getTemplateTask, TASK_COLLECTION, getTemplateTasks)
export const templateTaskRouterState = buildRouterState(templateTasksStates, templateTaskReduxItem)

export const assetTaskReduxItem = buildItem(getAssetTask, ASSET_TASK_COLLECTION, getAssetTasks)
export const assetTaskRouterState = buildRouterState(assetTasksStates, assetTaskReduxItem)
