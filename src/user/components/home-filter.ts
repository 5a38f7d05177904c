/*
 * Carries a change of search words, options or sorting to the lists of the home. The auto list's
 * state is the measure: the change is laid over its current filter data, and both pin lists then
 * get the whole result, which keeps them alike.
 */
import { type Observable, take } from 'rxjs'
import { autoList, pinnedList } from '~/priorities/store/lists'
import type { PinFilter } from '~/priorities/store/pin-filter'
import type { ReduxAction } from '~/state/action'
import { compareFilterData, getFilterDataFromListState } from '~/state/lists/filter-data'
import type { FilterData, ReduxListSortOptions } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { userTodoActions } from '~/todo-messages/store/user-todo-list'

/** One filter for all lists of the home; alerts have nothing but their words. */
export function buildHomeFilter(
  state$: Observable<RootState>,
  dispatch: (action: ReduxAction) => unknown,
) {
  const { getState } = autoList.options
  // take(1) reads one state and lets go, so the dispatches below cannot set this off again.
  const replace = (change: FilterData<PinFilter>) =>
    void state$.pipe(take(1)).subscribe((state) => {
      const current = getFilterDataFromListState(autoList.options, getState(state))
      const next = { ...current, ...change }
      // Nothing is dispatched when the merged data equals the current one.
      if (compareFilterData(current, next)) return
      const { filter } = change
      // Compared with undefined so that an empty string passes too: clearing the search must reach
      // the to-dos.
      if (filter !== undefined) dispatch(userTodoActions.applyFilter({ filter }))
      dispatch(autoList.actions.applyFilter(next))
      dispatch(pinnedList.actions.applyFilter(next))
    })
  return {
    onFilterChange: (filter: string) => replace({ filter }),
    onFilterOptionsUpdate: (filterOptions: PinFilter) => replace({ filterOptions }),
    // Without sort options the change is empty, so the current data stays and no list is told.
    onSortOptionsUpdate: (sortOptions?: ReduxListSortOptions) =>
      replace(sortOptions ? { sortOptions } : {}),
  }
}
