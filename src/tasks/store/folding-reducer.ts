import type { ReduxAction } from '~/state/action'
import { changeItems } from '~/state/lists/item-maps'
import type { ItemMap, ReduxObservableListState } from '~/state/lists/list-state'
import type { ReduxList } from '~/state/lists/redux-list'
import { isMilestone, type TaskListEntry } from '~/tasks/task-list-entry'
import { isCollapsed } from './milestone-folding'
import type { FoldedMilestones, TaskFilter } from './task-filter'

type State = ReduxObservableListState<TaskListEntry, TaskFilter>

/** Marks the folded milestones. All that is marked right already stays as it is. */
const markFolded = (list: ItemMap<TaskListEntry>, folded: FoldedMilestones = {}) =>
  changeItems(list, (entry, id) => {
    if (!isMilestone(entry)) return entry
    const isFolded = isCollapsed(folded, id)
    return entry.isCollapsed === isFolded ? entry : { ...entry, isCollapsed: isFolded }
  })

const foldedIn = ({ filterOptions }: State) => filterOptions?.milestone.id

/** The reducer of a list, with every milestone in it knowing whether it is folded. */
export const buildReducers =
  ({
    reducers: { reducer, initialState },
  }: Pick<ReduxList<TaskListEntry, TaskFilter>, 'reducers'>) =>
  (state: State = initialState, action: ReduxAction): State => {
    const next = reducer(state, action)
    if (next.list === state.list && foldedIn(next) === foldedIn(state)) return next
    const list = markFolded(next.list, foldedIn(next))
    return list === next.list ? next : { ...next, list }
  }
