import {
  assetFileRequirementStates,
  assetFormRequirementStates,
  assetTasksStates,
  projectFileRequirementStates,
  projectFormRequirementStates,
  projectTasksStates,
  type RouterRequirementStates,
  type RouterTaskStates,
} from '~/app/navigation/state-names'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { logger } from '~/requirements/logger'
import {
  ASSET_FILE_ITEM_PREFIX,
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_ITEM_PREFIX,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
  PROJECT_FILE_ITEM_PREFIX,
  PROJECT_FORM_ITEM_PREFIX,
} from '~/requirements/names'
import {
  type FileRequirement,
  type FormRequirement,
  isFileRequirement,
  isFormRequirement,
  type RequirementRecord,
} from '~/requirements/requirement-record'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReduxObservableItemState } from '~/state/items/item-state'
import { ReduxItem } from '~/state/items/redux-item'
import { ReduxRouterState } from '~/state/items/redux-router-state'
import type { RootState } from '~/state/root-state'
import { asyncStorage } from './requirement-list'
import { getTaskId } from './requirement-task'
import {
  getAssetFileRequirement,
  getAssetFormRequirement,
  getAssetRequirementList,
  getProjectFileRequirement,
  getProjectFormRequirement,
  getProjectRequirementList,
  type RequirementListState,
} from './selectors'

interface ItemConfig<Item extends RequirementRecord> {
  prefix: string
  collection: string
  getState: (state: RootState) => ReduxObservableItemState<Item>
  /** What the requirement's task asks for. */
  getList: (state: RootState) => RequirementListState
  /** Whether a record of that list has all that the requirement's page shows. */
  isComplete: (record: RequirementRecord) => record is Item
  /** The route states that show the requirement, and those of its task. */
  states: RouterRequirementStates
  taskStates: RouterTaskStates
}

const hasForm = (record: RequirementRecord): record is FormRequirement =>
  isFormRequirement(record) && Boolean(record.formResponse?.fields)

/** The requirement on the screen, as the route says it. */
function buildItem<Item extends RequirementRecord>({
  prefix,
  collection,
  getState,
  getList,
  isComplete,
  states,
  taskStates,
}: ItemConfig<Item>) {
  const itemPath = (id: string) => `${collection}/${id}`
  const reduxItem = new ReduxItem<Item>({
    ...BASE_REDUX_LIST_OPTIONS,
    prefix,
    getState,
    itemPath,
    itemSyncPath: itemPath,
    syncNotifier: buildInstanceSyncNotifier(collection),
    cacheOptions: { localForage: asyncStorage, getKey: (id) => `req-${id}` },
    findInLists: (state, id) => {
      const listed = getList(state).list[id]
      return listed && isComplete(listed) ? listed : null
    },
    logger,
  })
  const routerState = new ReduxRouterState<Item>({
    idParam: 'requirementId',
    stateNames: Object.values(states),
    noDataMessage: 'state.no.requirement.message',
    // The page of a task can't be found without the task's id.
    findFallback: (requirement) => {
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

const assetFile = buildItem<FileRequirement>({
  prefix: ASSET_FILE_ITEM_PREFIX,
  collection: ASSET_FILE_REQUIREMENT_COLLECTION,
  getState: getAssetFileRequirement,
  getList: getAssetRequirementList,
  isComplete: isFileRequirement,
  states: assetFileRequirementStates,
  taskStates: assetTasksStates,
})
export const assetFileRequirementReduxItem = assetFile.reduxItem
export const assetFileRequirementRouterState = assetFile.routerState

const projectFile = buildItem<FileRequirement>({
  prefix: PROJECT_FILE_ITEM_PREFIX,
  collection: FILE_REQUIREMENT_COLLECTION,
  getState: getProjectFileRequirement,
  getList: getProjectRequirementList,
  isComplete: isFileRequirement,
  states: projectFileRequirementStates,
  taskStates: projectTasksStates,
})
export const projectFileRequirementReduxItem = projectFile.reduxItem
export const projectFileRequirementRouterState = projectFile.routerState

const assetForm = buildItem<FormRequirement>({
  prefix: ASSET_FORM_ITEM_PREFIX,
  collection: ASSET_FORM_REQUIREMENT_COLLECTION,
  getState: getAssetFormRequirement,
  getList: getAssetRequirementList,
  isComplete: hasForm,
  states: assetFormRequirementStates,
  taskStates: assetTasksStates,
})
export const assetFormRequirementReduxItem = assetForm.reduxItem
export const assetFormRequirementRouterState = assetForm.routerState

const projectForm = buildItem<FormRequirement>({
  prefix: PROJECT_FORM_ITEM_PREFIX,
  collection: FORM_REQUIREMENT_COLLECTION,
  getState: getProjectFormRequirement,
  getList: getProjectRequirementList,
  isComplete: hasForm,
  states: projectFormRequirementStates,
  taskStates: projectTasksStates,
})
export const projectFormRequirementReduxItem = projectForm.reduxItem
export const projectFormRequirementRouterState = projectForm.routerState
