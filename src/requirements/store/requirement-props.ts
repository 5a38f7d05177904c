/*
 * Derives what the pages of one requirement need from the row that its collection has in
 * REQUIREMENT_PAGES. The state stream is narrowed to the requirement, and that again to the last
 * two breadcrumbs, which are joined to the path above them. The way back is worked out apart from
 * the streams, from a requirement that the caller already has.
 */
import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { buildBreadcrumbPath$ as buildParentPath$ } from '~/app/navigation/breadcrumb-links'
import { stateGoBack } from '~/app/navigation/router-actions'
import type { RouterRequirementStates, RouterTaskStates } from '~/app/navigation/state-names'
import { TASK_STATES } from '~/app/navigation/task-states'
import { BreadcrumbType, type NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import type { RequirementRecord } from '~/requirements/requirement-record'
import { getStateParamsInView$ } from '~/state/epics/view-changes'
import { getItemFromState, type ReduxObservableItemState } from '~/state/items/item-state'
import type { RootState } from '~/state/root-state'
import type { TaskType } from '~/tasks/task-type'
import { REQUIREMENT_PAGES } from './requirement-pages'
import { getTaskId, getTaskOf } from './requirement-task'

interface Pages {
  taskType: TaskType
  states: RouterRequirementStates
  place: (state: RootState) => ReduxObservableItemState<RequirementRecord>
}

/**
 * The wider string key lets callers ask for any collection; one without pages gives undefined,
 * which getRouterState passes on and buildPropsByCollection turns into an error.
 */
const PAGES = new Map<string, Pages>(Object.entries(REQUIREMENT_PAGES))

/** The pages of one requirement. */
export const getRouterState = (collection: string) => PAGES.get(collection)?.states

type Requirement = RequirementRecord | null | undefined

const buildOwnPath = (
  requirement: Requirement,
  { taskType, states }: Pages,
): NavigationBreadcrumbPath[] => {
  // An empty path, rather than no value, lets combineLatest below show the path above while the
  // requirement is not there yet.
  if (!requirement) return []
  const task = getTaskOf(requirement)
  const taskId = task?.id ?? undefined
  return [
    {
      id: taskId,
      label: task?.name,
      type: BreadcrumbType.task,
      to: TASK_STATES[taskType].requirements,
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

/**
 * Compares the requirement's fields that the crumbs show, so a new status alone does not rebuild
 * them. Tasks are compared by identity: a new task object counts as a change even with the same
 * content. Whatever else buildOwnPath comes to read has to be added here.
 */
const isSameCrumb = (a: Requirement, b: Requirement) =>
  a?.id === b?.id && a?.name === b?.name && a?.task === b?.task && a?.assetTask === b?.assetTask

/** What the pages of one requirement show: itself, the way to it, and the parameters of the route. */
export function buildPropsByCollection(collection: string, state$: Observable<RootState>) {
  const pages = PAGES.get(collection)
  if (!pages) throw new Error(`There are no pages for ${collection}.`)
  const { taskType, states, place } = pages
  // The state also emits for changes elsewhere; this lets a requirement through only when it is
  // another object than before.
  const requirement$ = state$.pipe(
    map((state) => getItemFromState(place(state))),
    distinctUntilChanged(),
  )
  const ownPath$ = requirement$.pipe(
    distinctUntilChanged(isSameCrumb),
    map((requirement) => buildOwnPath(requirement, pages)),
  )
  return {
    taskType,
    taskStates: TASK_STATES[taskType],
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
