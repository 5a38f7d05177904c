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
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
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
import type { PartSelector } from '~/state/slice-parts'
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
  place: PartSelector<ReduxObservableItemState<Item>>
  collection: string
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
  place,
  collection,
  getList,
  isComplete,
  states,
  taskStates,
}: ItemConfig<Item>) {
  const itemPath = (id: string) => `${collection}/${id}`
  const reduxItem = new ReduxItem<Item>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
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
  place: getAssetFileRequirement,
  collection: ASSET_FILE_REQUIREMENT_COLLECTION,
  getList: getAssetRequirementList,
  isComplete: isFileRequirement,
  states: assetFileRequirementStates,
  taskStates: assetTasksStates,
})
export const assetFileRequirementReduxItem = assetFile.reduxItem
export const assetFileRequirementRouterState = assetFile.routerState

const projectFile = buildItem<FileRequirement>({
  place: getProjectFileRequirement,
  collection: FILE_REQUIREMENT_COLLECTION,
  getList: getProjectRequirementList,
  isComplete: isFileRequirement,
  states: projectFileRequirementStates,
  taskStates: projectTasksStates,
})
export const projectFileRequirementReduxItem = projectFile.reduxItem
export const projectFileRequirementRouterState = projectFile.routerState

const assetForm = buildItem<FormRequirement>({
  place: getAssetFormRequirement,
  collection: ASSET_FORM_REQUIREMENT_COLLECTION,
  getList: getAssetRequirementList,
  isComplete: hasForm,
  states: assetFormRequirementStates,
  taskStates: assetTasksStates,
})
export const assetFormRequirementReduxItem = assetForm.reduxItem
export const assetFormRequirementRouterState = assetForm.routerState

const projectForm = buildItem<FormRequirement>({
  place: getProjectFormRequirement,
  collection: FORM_REQUIREMENT_COLLECTION,
  getList: getProjectRequirementList,
  isComplete: hasForm,
  states: projectFormRequirementStates,
  taskStates: projectTasksStates,
})
export const projectFormRequirementReduxItem = projectForm.reduxItem
export const projectFormRequirementRouterState = projectForm.routerState
