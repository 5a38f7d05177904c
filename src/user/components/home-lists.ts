import { combineLatest, distinctUntilChanged, map, type Observable, scan } from 'rxjs'
import { autoList, pinnedList } from '~/priorities/store/lists'
import { compareProperties } from '~/state/components/props-from-state'
import { buildTotalProps$ } from '~/state/lists/containers/filtered-redux-list'
import { listItems } from '~/state/lists/item-maps'
import { type ReduxObservableListState, withShownMode } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { isErrorViewMode, ViewMode } from '~/state/view-mode'
import { countActiveTimers, getActiveTimers } from '~/timers/store/selectors'
import { userTodoList } from '~/todo-messages/store/user-todo-list'

export type ListCounts = Pick<
  ReduxObservableListState,
  'mode' | 'isFiltered' | 'total' | 'filteredTotal'
>

type Lists = Record<'todos' | 'timers' | 'pinned' | 'auto', ListCounts>

/**
 * Stands in place of the whole home while there is nothing to show: one of its main lists loads, or
 * has failed. Alerts that come after that would push all else down, so they are awaited too. What has
 * been shown stays, whatever fails or loads after that.
 */
function getMode(lists: Lists, isShown: boolean) {
  const modes = [lists.pinned.mode, lists.auto.mode]
  const isHeld = Object.values(lists).some(({ total }) => total > 0)
  const isLoading = [lists.todos.mode, ...modes].includes(ViewMode.LOADING)
  if (isHeld && (isShown || !isLoading)) return null
  return isLoading ? ViewMode.LOADING : (modes.find(isErrorViewMode) ?? null)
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
    map((state) => {
      const slice = withShownMode(state)
      if (slice.hasMore) return slice
      const pins = listItems(slice.list)
      const filteredTotal = pins.filter(({ isVisible }) => isVisible !== false).length
      return { ...slice, total: pins.length, filteredTotal }
    }),
    distinctUntilChanged<ListCounts>(isSameCount),
  )

/** Also of those that a search hides. */
export const watchAlertIds = (state$: Observable<RootState>) =>
  state$.pipe(
    map((state) => userTodoList.options.getState(state).list),
    distinctUntilChanged(),
    map((list) => Object.keys(list).filter((id) => list[id]?.isSupported !== false)),
  )

export const watchHomeLists = (state$: Observable<RootState>) =>
  combineLatest({
    todos: buildTotalProps$(state$, userTodoList.options),
    timers: state$.pipe(map(countTimers), distinctUntilChanged<ListCounts>(isSameCount)),
    pinned: countPins(state$, pinnedList),
    auto: countPins(state$, autoList),
  }).pipe(
    scan<Lists, Lists & { overallMode: ViewMode | null }, null>(
      (last, lists) => ({ ...lists, overallMode: getMode(lists, last?.overallMode === null) }),
      null,
    ),
    map((lists) => ({
      ...lists,
      showTodos: isShown(lists.todos),
      showTimers: isShown(lists.timers),
    })),
  )
