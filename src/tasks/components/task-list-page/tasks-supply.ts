/*
 * Turns the state into the level of the page, its folding and its handlers, and lays them over the
 * incoming props. Handlers that change the list go through act, which gives them the level and the
 * list's slice; the others dispatch directly. Presses of the back button take a path of their own,
 * merged into the output only so that it lives as long as the page is subscribed.
 */
import {
  combineLatest,
  debounceTime,
  distinctUntilChanged,
  ignoreElements,
  map,
  merge,
  Subject,
  shareReplay,
  tap,
  withLatestFrom,
} from 'rxjs'
import { getProjectModel } from '~/app/model/selectors'
import { stateGoBack, stateGoForward } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import type { TaskCtrlConfig } from '~/app/navigation/task-ctrl-config'
import { currentOf } from '~/core-utilities/streams/current-of'
import { type Level, watchLevel } from '~/projects/components/current-level'
import { updateProjectRequestModal } from '~/projects/store/update-project'
import type { PropStream } from '~/state/components/fuse'
import { buildHandler } from '~/state/lists/containers/list-life'
import { getTaskList } from '~/tasks/store/lists'
import { updateMilestoneIdFilter } from '~/tasks/store/milestone-folding'
import { TaskType } from '~/tasks/task-type'

/** In ms: a burst of presses goes back once. */
const BACK_PAUSE = 300

interface TasksPage extends Pick<TaskCtrlConfig, 'taskType' | 'taskDetailsState'> {
  /** Where the way back leads, on pages that have one. */
  navBackState?: string
}

interface Identified {
  id: string
}

export interface TasksSupply extends Level {
  isVisibilityAllCollapsed: boolean
  onGoBack(): void
  onClickEdit?(): void
  onTaskClick(event: unknown, task?: Identified): void
  onClickVisibilityButton(event: unknown, milestone?: Identified): void
  onClickVisibilityToggleAllButton(): void
}

/** Where a page of tasks is, and what can be done there without the rights of its controller. */
export const supplyTasks =
  <Props extends object>({
    taskType,
    taskDetailsState,
    navBackState = navStates.projectsList,
  }: TasksPage): PropStream<Props, Props & TasksSupply> =>
  (state$, dispatch) => {
    const reduxList = getTaskList(taskType)
    const { actions, options } = reduxList
    // Folding, going back and the supplied props all use the level. Sharing keeps them on one
    // watch, gives a late subscriber the last level at once, and ends the watch when the last of
    // them leaves.
    const level$ = watchLevel(state$, taskType).pipe(shareReplay({ bufferSize: 1, refCount: true }))
    // Without filter options this is false. Only a change is passed on, so other changes of the
    // state don't supply the page anew through here.
    const isAllFolded$ = state$.pipe(
      map((state) => options.getState(state).filterOptions?.milestone.id.all === true),
      distinctUntilChanged(),
    )

    const act = buildHandler(reduxList, { state$, dispatch }, level$)
    const fold = (id: string) =>
      act(({ parentId }, slice) => {
        // The search text is sent along with the folded options, so that folding keeps what was
        // searched.
        const { filter, filterOptions } = slice
        if (!filterOptions) return false
        const folded = updateMilestoneIdFilter(id, { filterOptions })
        return actions.applyFilter({ filter, filterOptions: folded }, { parentId })
      })

    const presses$ = new Subject<void>()
    // The level is taken at the press, before the pause, so a project lost meanwhile doesn't
    // change the target. Presses at 0 and 200 ms go back once, at 500 ms. A press before the first
    // level is dropped.
    const goBack$ = presses$.pipe(
      withLatestFrom(level$),
      debounceTime(BACK_PAUSE),
      tap(([, { project }]) =>
        dispatch(stateGoBack({ state: project ? navBackState : navStates.orgsList })),
      ),
      ignoreElements(),
    )

    const editProject = () => {
      // Looked up when pressed, so the dialog gets the model of that moment; without one, nothing
      // opens.
      const model = getProjectModel(currentOf(state$))
      if (model) dispatch(updateProjectRequestModal.actions.showModal({ model }))
    }
    // Made once, outside the stream, so the functions stay the same from one emission to the next
    // and don't make the rows of the list draw again.
    const handlers = {
      onGoBack: () => presses$.next(),
      onClickEdit: taskType === TaskType.PROJECT ? editProject : undefined,
      onTaskClick: (_event: unknown, task?: Identified) => {
        if (task) dispatch(stateGoForward({ state: taskDetailsState, params: { taskId: task.id } }))
      },
      onClickVisibilityButton: (_event: unknown, milestone?: Identified) =>
        milestone && fold(milestone.id),
      onClickVisibilityToggleAllButton: () => fold('all'),
    }
    // Nothing is supplied until props, level and folding have each come once. Later spreads win
    // over props of the same name. Unsubscribing also cancels a way back that is still in its
    // pause.
    return (props$) =>
      merge(
        goBack$,
        combineLatest([props$, level$, isAllFolded$]).pipe(
          map(([props, level, isVisibilityAllCollapsed]) => ({
            ...props,
            ...level,
            ...handlers,
            isVisibilityAllCollapsed,
          })),
        ),
      )
  }
