import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { autoList, pinnedList } from '~/priorities/store/lists'
import { compareProperties } from '~/state/components/props-from-state'
import { buildTotalProps$ } from '~/state/lists/containers/filtered-redux-list'
import { listItems } from '~/state/lists/item-maps'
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

const isSameCount = compareProperties(['mode', 'isFiltered', 'total', 'filteredTotal'])

/** Pins move and go before the server has counted them anew: a list that is here as a whole counts itself. */
const countPins = (
  state$: Observable<RootState>,
  { options: { getState } }: typeof pinnedList,
): Observable<ListCounts> =>
  state$.pipe(
    map(getState),
    distinctUntilChanged(),
    map((slice) => {
      if (slice.hasMore) return slice
      const pins = listItems(slice.list)
      const filteredTotal = pins.filter(({ isVisible }) => isVisible !== false).length
      return { ...slice, total: pins.length, filteredTotal }
    }),
    distinctUntilChanged<ListCounts>(isSameCount),
  )

export const watchHomeLists = (state$: Observable<RootState>) =>
  combineLatest({
    todos: buildTotalProps$(state$, userTodoList.options),
    timers: state$.pipe(map(countTimers), distinctUntilChanged<ListCounts>(isSameCount)),
    pinned: countPins(state$, pinnedList),
    auto: countPins(state$, autoList),
  }).pipe(
    map((lists) => ({
      ...lists,
      overallMode: getMode(lists.pinned, lists.auto),
      showTodos: isShown(lists.todos),
      showTimers: isShown(lists.timers),
    })),
  )
