import { combineSlices } from '~/state/slices'
import {
  ASSET_ITEM_NAME,
  ASSET_LIST_NAME,
  PROJECT_ITEM_NAME,
  PROJECT_LIST_NAME,
  TEMPLATE_ITEM_NAME,
  TEMPLATE_LIST_NAME,
} from '~/tasks/names'
import {
  assetTaskReduxItem,
  assetTaskRouterState,
  projectTaskReduxItem,
  projectTaskRouterState,
  templateTaskReduxItem,
  templateTaskRouterState,
} from './items'
import { assetTaskList, projectTaskList, templateTaskList } from './lists'
import type { TasksState } from './selectors'

export const tasks = combineSlices<TasksState>({
  [PROJECT_LIST_NAME]: projectTaskList.reducers.reducer,
  [TEMPLATE_LIST_NAME]: templateTaskList.reducers.reducer,
  [ASSET_LIST_NAME]: assetTaskList.reducers.reducer,
  [PROJECT_ITEM_NAME]: projectTaskReduxItem.reducers.reducer,
  [TEMPLATE_ITEM_NAME]: templateTaskReduxItem.reducers.reducer,
  [ASSET_ITEM_NAME]: assetTaskReduxItem.reducers.reducer,
})

export const epics = [
  ...assetTaskReduxItem.epics.epics,
  ...assetTaskRouterState.epics.epics,
  ...assetTaskList.epics.epics,
  ...projectTaskReduxItem.epics.epics,
  ...projectTaskRouterState.epics.epics,
  ...projectTaskList.epics.epics,
  ...templateTaskReduxItem.epics.epics,
  ...templateTaskRouterState.epics.epics,
  ...templateTaskList.epics.epics,
]

export const deleteErrors = [projectTaskList, templateTaskList, assetTaskList].map(
  ({ actions }) => actions.deleteItemError,
)
