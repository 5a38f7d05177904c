import { combineLatest, distinctUntilChanged, map, type Observable, scan } from 'rxjs'
import { buildBreadcrumbPath$ } from '~/app/navigation/breadcrumb-links'
import { getStateParams } from '~/app/navigation/selectors'
import { TASK_STATES } from '~/app/navigation/task-states'
import { BreadcrumbType, type NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { getStateParamsInView$ } from '~/state/epics/view-changes'
import { getItemFromState } from '~/state/items/item-state'
import type { RootState } from '~/state/root-state'
import { isTask } from '~/tasks/task-list-entry'
import type { TaskRecord } from '~/tasks/task-record'
import type { TaskType } from '~/tasks/task-type'
import { viewStatesOf } from './items'
import { SHOWN_TASKS, TASK_LISTS } from './selectors'

/** The task of the route. Until it has been read, what the list that led to it knew of it stands in. */
const findTask = (taskType: TaskType) => (known: TaskRecord | undefined, state: RootState) => {
  const task = getItemFromState(SHOWN_TASKS[taskType](state))
  const { taskId } = getStateParams(state)
  if (typeof taskId !== 'string' || task?.id === taskId) return task
  // The list is emptied as soon as its page has gone.
  const listed = TASK_LISTS[taskType](state).list[taskId]
  if (listed && isTask(listed)) return listed
  return known?.id === taskId ? known : undefined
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
  const states = TASK_STATES[taskType]
  const task$ = state$.pipe(scan(findTask(taskType), undefined))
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
