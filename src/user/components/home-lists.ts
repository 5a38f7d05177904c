import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { autoList, pinnedList } from '~/priorities/store/lists'
import { buildTotalProps$ } from '~/state/lists/containers/filtered-redux-list'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { isErrorViewMode, ViewMode } from '~/state/view-mode'
import { countActiveTimers, getActiveTimers } from '~/timers/store/selectors'
import { userTodoList } from '~/todo-messages/store/user-todo-list'

export type ListCounts = Pick<
  ReduxObservableListState,
  'mode' | 'isFiltered' | 'total' | 'filteredTotal'
>

/** Stands in place of the whole home: while one of its main lists loads, or when one has failed. */
function getMode(pinned: ListCounts, auto: ListCounts) {
  const modes = [pinned.mode, auto.mode]
  return modes.find((mode) => mode === ViewMode.LOADING) ?? modes.find(isErrorViewMode) ?? null
}

/** Only what there is to see, or what went wrong with it. */
const isShown = ({ mode, total }: ListCounts) => isErrorViewMode(mode) || total > 0

/** A timer counts as soon as it was started here, and no longer than until it is stopped. */
const countTimers = (state: RootState): ListCounts => {
  const total = countActiveTimers(state)
  return { mode: getActiveTimers(state).mode, isFiltered: false, total, filteredTotal: total }
}

export const watchHomeLists = (state$: Observable<RootState>) =>
  combineLatest({
    todos: buildTotalProps$(state$, userTodoList.options),
    timers: state$.pipe(
      map(countTimers),
      distinctUntilChanged((a, b) => a.mode === b.mode && a.total === b.total),
    ),
    pinned: buildTotalProps$(state$, pinnedList.options),
    auto: buildTotalProps$(state$, autoList.options),
  }).pipe(
    map((lists) => ({
      ...lists,
      overallMode: getMode(lists.pinned, lists.auto),
      showTodos: isShown(lists.todos),
      showTimers: isShown(lists.timers),
    })),
  )
