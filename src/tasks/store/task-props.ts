import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { buildBreadcrumbPath$ } from '~/app/navigation/breadcrumb-links'
import {
  assetTasksStates,
  projectTasksStates,
  type RouterTaskStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { BreadcrumbType, type NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { getStateParamsInView$ } from '~/state/epics/view-changes'
import { getItemFromState, type ReduxObservableItemState } from '~/state/items/item-state'
import type { RootState } from '~/state/root-state'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import { viewStatesOf } from './items'
import { getAssetTask, getProjectTask, getTemplateTask } from './selectors'

interface TaskPages {
  states: RouterTaskStates
  getState: (state: RootState) => ReduxObservableItemState<TaskRecord>
}

const PAGES: Record<TaskType, TaskPages> = {
  [TaskType.PROJECT]: { states: projectTasksStates, getState: getProjectTask },
  [TaskType.TEMPLATE]: { states: templateTasksStates, getState: getTemplateTask },
  [TaskType.ASSET]: { states: assetTasksStates, getState: getAssetTask },
}

const linkTo = (to: string, task?: TaskRecord): NavigationBreadcrumbPath =>
  task
    ? {
        id: task.id,
        label: task.name,
        type: BreadcrumbType.task,
        to,
        toParams: { taskId: task.id },
      }
    : {}

/** What the pages of one task show: the task, the way to it, and the parameters of the route. */
export function buildTaskPropsByType(taskType: TaskType, state$: Observable<RootState>) {
  const { states, getState } = PAGES[taskType]
  const task$ = state$.pipe(map((state) => getItemFromState(getState(state))))
  const taskLink$ = task$.pipe(
    distinctUntilChanged((a, b) => a?.id === b?.id && a?.name === b?.name),
    map((task) => linkTo(states.requirements, task)),
  )
  return {
    stateParams$: getStateParamsInView$(state$, viewStatesOf(states)),
    task$,
    breadcrumbPath$: combineLatest([buildBreadcrumbPath$({ state$, taskType }), taskLink$]).pipe(
      map(([path, link]) => [...path, link]),
    ),
  }
}
