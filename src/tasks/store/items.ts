/*
 * Makes the pair that shows a single task, an item and its route state, once for each task type.
 * One function builds them all, so the types differ in their place in the state, their route names
 * and their collection. The route state is given the item to work on, and the item is given
 * findTask to look for a task that the state already holds.
 */
import type { RouterTaskStates } from '~/app/navigation/state-names'
import { TASK_STATES } from '~/app/navigation/task-states'
import { keepCopies } from '~/core-utilities/storage'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { getAutoPrioritiesList, getPinnedPrioritiesList } from '~/priorities/store/selectors'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { ReduxItem } from '~/state/items/redux-item'
import { ReduxRouterState } from '~/state/items/redux-router-state'
import { listItems } from '~/state/lists/item-maps'
import type { RootState } from '~/state/root-state'
import { logger } from '~/tasks/logger'
import { getTaskCollection } from '~/tasks/names'
import { isTask } from '~/tasks/task-list-entry'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import { SHOWN_TASKS, TASK_LISTS } from './selectors'
import { taskStorage } from './task-storage'

/** The route states that show one task. */
export const viewStatesOf = ({ activityFeed, requirements, timerLog }: RouterTaskStates) =>
  [activityFeed, requirements, timerLog].filter((name) => name !== undefined)

/** From the list of tasks, or from the member's home. */
export const findTask = (taskType: TaskType) => (state: RootState, id: string) => {
  // The list has milestones under their ids too, so what is found here counts only as a task.
  const entry = TASK_LISTS[taskType](state).list[id]
  if (entry && isTask(entry)) return entry
  // Both lists of priorities are searched whatever the task type, and a row there may lack a
  // target. No match gives undefined.
  const pins = [getAutoPrioritiesList(state), getPinnedPrioritiesList(state)]
  const targets = pins.flatMap((pinned) => listItems(pinned.list).map(({ target }) => target))
  return targets.find((target): target is TaskRecord => target?.id === id)
}

/** The task on the screen, as the route says it. */
function buildItem(taskType: TaskType) {
  const place = SHOWN_TASKS[taskType]
  const states = TASK_STATES[taskType]
  const collection = getTaskCollection(taskType)
  const itemPath = (id: string) => `${collection}/${id}`
  // Later keys win: `place` over the base options, and what is written out here over both.
  const reduxItem = new ReduxItem<TaskRecord>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    itemPath,
    itemSyncPath: itemPath,
    syncNotifier: buildInstanceSyncNotifier(collection),
    cacheOptions: keepCopies(place.prefix, taskStorage),
    findInLists: findTask(taskType),
    logger,
  })
  // Built second, since it takes the item made above.
  const routerState = new ReduxRouterState<TaskRecord>({
    idParam: 'taskId',
    stateNames: viewStatesOf(states),
    noDataMessage: 'state.no.task.message',
    fallbackStateName: states.tasks,
    reduxItem,
    logger,
  })
  return { reduxItem, routerState }
}

/**
 * Runs as the module loads, so all who import a pair share the same one.
 */
export const { reduxItem: projectTaskReduxItem, routerState: projectTaskRouterState } = buildItem(
  TaskType.PROJECT,
)
export const { reduxItem: templateTaskReduxItem, routerState: templateTaskRouterState } = buildItem(
  TaskType.TEMPLATE,
)
export const { reduxItem: assetTaskReduxItem, routerState: assetTaskRouterState } = buildItem(
  TaskType.ASSET,
)
