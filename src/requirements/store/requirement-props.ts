import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { buildBreadcrumbPath$ as buildParentPath$ } from '~/app/navigation/breadcrumb-links'
import { stateGoBack } from '~/app/navigation/router-actions'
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
import { BreadcrumbType, type NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { RequirementRecord } from '~/requirements/requirement-record'
import { getStateParamsInView$ } from '~/state/epics/view-changes'
import { getItemFromState, type ReduxObservableItemState } from '~/state/items/item-state'
import type { RootState } from '~/state/root-state'
import { TaskType } from '~/tasks/task-type'
import { getTaskId, getTaskOf } from './requirement-task'
import {
  getAssetFileRequirement,
  getAssetFormRequirement,
  getProjectFileRequirement,
  getProjectFormRequirement,
} from './selectors'

interface Pages {
  taskType: TaskType
  taskStates: RouterTaskStates
  states: RouterRequirementStates
  getState: (state: RootState) => ReduxObservableItemState<RequirementRecord>
}

const ofProject = { taskType: TaskType.PROJECT, taskStates: projectTasksStates }
const ofAsset = { taskType: TaskType.ASSET, taskStates: assetTasksStates }

const PAGES = new Map<string, Pages>([
  [
    FILE_REQUIREMENT_COLLECTION,
    { ...ofProject, states: projectFileRequirementStates, getState: getProjectFileRequirement },
  ],
  [
    ASSET_FILE_REQUIREMENT_COLLECTION,
    { ...ofAsset, states: assetFileRequirementStates, getState: getAssetFileRequirement },
  ],
  [
    FORM_REQUIREMENT_COLLECTION,
    { ...ofProject, states: projectFormRequirementStates, getState: getProjectFormRequirement },
  ],
  [
    ASSET_FORM_REQUIREMENT_COLLECTION,
    { ...ofAsset, states: assetFormRequirementStates, getState: getAssetFormRequirement },
  ],
])

/** The pages of one requirement. */
export const getRouterState = (collection: string) => PAGES.get(collection)?.states

type Requirement = RequirementRecord | null | undefined

const buildOwnPath = (
  requirement: Requirement,
  { taskStates, states }: Pages,
): NavigationBreadcrumbPath[] => {
  if (!requirement) return []
  const task = getTaskOf(requirement)
  const taskId = task?.id ?? undefined
  return [
    {
      id: taskId,
      label: task?.name,
      type: BreadcrumbType.task,
      to: taskStates.requirements,
      toParams: { taskId },
    },
    {
      id: requirement.id,
      label: requirement.name,
      type: BreadcrumbType.requirement,
      to: states.details,
      toParams: { requirementId: requirement.id },
    },
  ]
}

const isSameCrumb = (a: Requirement, b: Requirement) =>
  a?.id === b?.id && a?.name === b?.name && a?.task === b?.task && a?.assetTask === b?.assetTask

/** What the pages of one requirement show: itself, the way to it, and the parameters of the route. */
export function buildPropsByCollection(collection: string, state$: Observable<RootState>) {
  const pages = PAGES.get(collection)
  if (!pages) throw new Error(`There are no pages for ${collection}.`)
  const { taskType, taskStates, states, getState } = pages
  const requirement$ = state$.pipe(
    map((state) => getItemFromState(getState(state))),
    distinctUntilChanged(),
  )
  const ownPath$ = requirement$.pipe(
    distinctUntilChanged(isSameCrumb),
    map((requirement) => buildOwnPath(requirement, pages)),
  )
  return {
    taskType,
    taskStates,
    stateParams$: getStateParamsInView$(state$, Object.values(states)),
    requirement$,
    breadcrumbPath$: combineLatest([buildParentPath$({ state$, taskType }), ownPath$]).pipe(
      map(([above, own]) => [...above, ...own]),
    ),
  }
}

/** Back leads to what the task asks for or, while that is not known, to the tasks. */
export const getWayBack = (requirement: Requirement, { requirements, tasks }: RouterTaskStates) => {
  const taskId = requirement && getTaskId(requirement)
  return stateGoBack(taskId ? { state: requirements, params: { taskId } } : { state: tasks })
}
