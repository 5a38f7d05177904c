/*
 * Builds, for each of the four requirement collections, the item that loads and caches one record
 * and the router state that ties it to the route. Both come from one builder, and the router state
 * is given the item it belongs to. The collections differ in their pages, their place in the state
 * and the test of whether a listed record is enough for the page.
 */
import type { RouterRequirementStates } from '~/app/navigation/state-names'
import { TASK_STATES } from '~/app/navigation/task-states'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { logger } from '~/requirements/logger'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import {
  type FormRequirement,
  isFileRequirement,
  isFormRequirement,
  type RequirementRecord,
} from '~/requirements/requirement-record'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import { ReduxItem } from '~/state/items/redux-item'
import { ReduxRouterState } from '~/state/items/redux-router-state'
import type { PartSelector } from '~/state/slice-parts'
import type { TaskType } from '~/tasks/task-type'
import { requirementStorage } from './requirement-list'
import { REQUIREMENT_PAGES } from './requirement-pages'
import { getTaskId } from './requirement-task'
import { findRequirement } from './selectors'

/**
 * What sets the pages of one collection apart: the kind of task, the route states and the place in
 * the store.
 */
interface RequirementPages<Item> {
  taskType: TaskType
  states: RouterRequirementStates
  place: PartSelector<ReduxObservableItemState<Item>>
}

/**
 * A form requirement may be listed without the questions of its form. Such a record would leave
 * the page without fields, so it doesn't count as complete.
 */
const hasForm = (record: RequirementRecord): record is FormRequirement =>
  isFormRequirement(record) && Boolean(record.formResponse?.fields)

/** The requirement on the screen, as the route says it. */
function buildItem<Item extends RequirementRecord>(
  collection: string,
  { taskType, states, place }: RequirementPages<Item>,
  /** Whether a record of the task's list has all that the requirement's page shows. */
  isComplete: (record: RequirementRecord) => record is Item,
) {
  // Looked up once for the kind of task; the fallbacks below lead to its pages.
  const taskStates = TASK_STATES[taskType]
  // Loading and syncing share this path: id 'a1' gives the collection's name followed by '/a1'.
  const itemPath = (id: string) => `${collection}/${id}`
  // The cache is shared with the requirement lists. Items use the prefix 'req-' and lists 'reqs-',
  // so an item and a list with the same id don't overwrite each other.
  const reduxItem = new ReduxItem<Item>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    itemPath,
    itemSyncPath: itemPath,
    syncNotifier: buildInstanceSyncNotifier(collection),
    cacheOptions: { localForage: requirementStorage, getKey: (id) => `req-${id}` },
    // A record that a list already holds can serve the page at once, but only if it is complete.
    // Otherwise null says that the lists have nothing to offer.
    findInLists: (state, id) => {
      const listed = findRequirement(taskType)(state, id)
      return listed && isComplete(listed) ? listed : null
    },
    logger,
  })
  // The route parameter 'requirementId' names the record, and all states of the collection's pages
  // count as its own.
  const routerState = new ReduxRouterState<Item>({
    idParam: 'requirementId',
    stateNames: Object.values(states),
    noDataMessage: 'state.no.requirement.message',
    // The page of a task can't be found without the task's id.
    findFallback: (requirement) => {
      // With a known task the way back is that task's requirements. Without a requirement, or
      // without a task id on it, only the list of tasks is left.
      const taskId = requirement && getTaskId(requirement)
      return taskId
        ? { fallback: taskStates.requirements, fallbackParams: { taskId } }
        : { fallback: taskStates.tasks }
    },
    reduxItem,
    logger,
  })
  return { reduxItem, routerState }
}

/**
 * For files the kind of record is enough; no further content is checked before a listed record is
 * used.
 */
const assetFile = buildItem(
  ASSET_FILE_REQUIREMENT_COLLECTION,
  REQUIREMENT_PAGES[ASSET_FILE_REQUIREMENT_COLLECTION],
  isFileRequirement,
)
export const assetFileRequirementReduxItem = assetFile.reduxItem
export const assetFileRequirementRouterState = assetFile.routerState

const projectFile = buildItem(
  FILE_REQUIREMENT_COLLECTION,
  REQUIREMENT_PAGES[FILE_REQUIREMENT_COLLECTION],
  isFileRequirement,
)
export const projectFileRequirementReduxItem = projectFile.reduxItem
export const projectFileRequirementRouterState = projectFile.routerState

/**
 * Forms need the stricter test, since their page can't do without the questions.
 */
const assetForm = buildItem(
  ASSET_FORM_REQUIREMENT_COLLECTION,
  REQUIREMENT_PAGES[ASSET_FORM_REQUIREMENT_COLLECTION],
  hasForm,
)
export const assetFormRequirementReduxItem = assetForm.reduxItem
export const assetFormRequirementRouterState = assetForm.routerState

const projectForm = buildItem(
  FORM_REQUIREMENT_COLLECTION,
  REQUIREMENT_PAGES[FORM_REQUIREMENT_COLLECTION],
  hasForm,
)
export const projectFormRequirementReduxItem = projectForm.reduxItem
export const projectFormRequirementRouterState = projectForm.routerState
