/*
 * Wraps a view of a task so that it renders only while the current route, or the loaded
 * requirements, belong to that task. The first render takes its answer from the store at once, and
 * an effect then follows the store for changes. Both ways go through the same comparison. The
 * store comes from the container's static dependencies, which have to be filled before a wrapped
 * view renders.
 */
import { type ComponentType, useEffect, useState } from 'react'
import { asyncScheduler, distinctUntilChanged, map, observeOn } from 'rxjs'
import { getRouter } from '~/app/navigation/selectors'
import { TASK_STATES } from '~/app/navigation/task-states'
import type { RouterState } from '~/platform/router-store'
import type { Services } from '~/platform/services'
import { REQUIREMENT_LISTS } from '~/requirements/store/selectors'
import type { RootState } from '~/state/root-state'
import type { TaskType } from '~/tasks/task-type'

interface ShownTask {
  taskType: TaskType
  /** The id of the task. */
  parentId?: string | null
}

const getViewName = (taskType: TaskType): string => TASK_STATES[taskType].requirements
const getStateAccessor = (taskType: TaskType) => REQUIREMENT_LISTS[taskType]

/** On another page it is the task whose requirements are loaded. */
const doesRouterStateMatch = (
  { taskType, parentId }: ShownTask,
  currentParentId: unknown,
  { currentState, currentParams }: Pick<RouterState, 'currentState' | 'currentParams'>,
) =>
  parentId ===
  (currentState.name === getViewName(taskType) ? currentParams.taskId : currentParentId)

const isCurrent = (state: RootState, task: ShownTask) =>
  doesRouterStateMatch(task, getStateAccessor(task.taskType)(state)?.parentId, getRouter(state))

type ViewProps<Props> = Props & { init?: boolean }

interface OfCurrentTaskProps<Props> {
  View: ComponentType<Props>
  props: ViewProps<Props>
}

function OfCurrentTask<Props extends ShownTask>({ View, props }: OfCurrentTaskProps<Props>) {
  const { taskType, parentId, init = true } = props
  const { $ngRedux } = TaskDetailsNavContainer.dependencies
  // While init is false the view shows without asking the store, so a mismatch hides it only after
  // watching has begun.
  const [isShown, setIsShown] = useState(() => !init || isCurrent($ngRedux.getState(), props))
  const [isWatching, setIsWatching] = useState(init)
  // Watching starts with the first true init and does not stop if init turns false again. The
  // condition keeps this update during render from looping.
  if (init && !isWatching) setIsWatching(true)

  // A changed task or kind ends the old subscription and starts a new one, whose first answer is
  // passed on even if it equals the last. The async scheduler delivers answers in a later timer
  // turn, not in the middle of a store update.
  useEffect(() => {
    if (!isWatching) return
    const isCurrent$ = $ngRedux.state$.pipe(
      map((state) => isCurrent(state, { taskType, parentId })),
      distinctUntilChanged(),
      observeOn(asyncScheduler),
    )
    const watch = isCurrent$.subscribe(setIsShown)
    return () => watch.unsubscribe()
  }, [$ngRedux, isWatching, taskType, parentId])
  return isShown && <View {...props} />
}

/** Shows the view of a task only while the page belongs to that task. */
export const TaskDetailsNavContainer = <Props extends ShownTask>(View: ComponentType<Props>) =>
  function TaskDetailsNavComponent(props: ViewProps<Props>) {
    return <OfCurrentTask View={View} props={props} />
  }

TaskDetailsNavContainer.doesRouterStateMatch = doesRouterStateMatch
TaskDetailsNavContainer.getViewName = getViewName
TaskDetailsNavContainer.getStateAccessor = getStateAccessor
TaskDetailsNavContainer.$inject = ['$ngRedux'] as const
TaskDetailsNavContainer.dependencies = {} as Pick<Services, '$ngRedux'>
