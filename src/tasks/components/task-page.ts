/*
 * Joins the route's parameters, the task record, the breadcrumb and the name of the parent into
 * one stream of page props. Nothing is emitted until all four sources have given a value; after
 * that, a new value from one of them gives a new page. The two handlers travel with the data and
 * do no more than dispatch store actions.
 */
import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { getAssetProjectModel, getProjectModel } from '~/app/model/selectors'
import { stateGoBack } from '~/app/navigation/router-actions'
import type { TaskCtrlConfig } from '~/app/navigation/task-ctrl-config'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import { getEditTaskAction } from '~/tasks/store/task-dialogs'
import { buildTaskPropsByType } from '~/tasks/store/task-props'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'

export interface TaskPage {
  taskType: TaskType
  /** Of the route; the record may still be on its way. */
  taskId: unknown
  task: TaskRecord | null
  /** The name of its project, or of its asset and project. */
  parentName: string | undefined
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  onGoBack(): void
  onClickEdit(event: Pick<Event, 'stopPropagation'>): void
}

/** What all pages of one task show around their content. */
export function watchTaskPage(
  { taskType, taskListState }: Pick<TaskCtrlConfig, 'taskType' | 'taskListState'>,
  state$: Observable<RootState>,
  dispatch: StoreService['dispatch'],
): Observable<TaskPage> {
  const { stateParams$, task$, breadcrumbPath$ } = buildTaskPropsByType(taskType, state$)
  const onGoBack = () => void dispatch(stateGoBack({ state: taskListState }))
  // Project and template tasks both take the project's name here; only the asset type goes through
  // the other selector.
  const getParent = taskType === TaskType.ASSET ? getAssetProjectModel : getProjectModel
  // Compared by name, so a change of state that leaves the name alone causes no new page from this
  // source.
  const parentName$ = state$.pipe(
    map((state) => getParent(state)?.name),
    distinctUntilChanged(),
  )
  return combineLatest([stateParams$, task$, breadcrumbPath$, parentName$]).pipe(
    map(([{ taskId }, task, breadcrumbPath, parentName]) => ({
      taskType,
      taskId,
      task: task ?? null,
      parentName,
      breadcrumbPath,
      onGoBack,
      onClickEdit(event) {
        event.stopPropagation()
        // The task is the one of this emission. Before the record has arrived, a click stops the
        // event and does nothing else.
        if (task) dispatch(getEditTaskAction(taskType)({ model: task }))
      },
    })),
  )
}
