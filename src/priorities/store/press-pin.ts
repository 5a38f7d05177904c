import { getToggledPriority, USER_PRIORITY } from '~/priorities/user-priority'
import type { RootState } from '~/state/root-state'
import { autoPrioritiesListActions, pinnedPrioritiesListActions } from './actions'
import { getAutoPrioritiesList, getPinnedPrioritiesList } from './selectors'

/** What a press on a pin does. The store knows sooner than its row that it is on its way already. */
export function pressPin(state: RootState, id: string) {
  const model = getPinnedPrioritiesList(state).list[id] ?? getAutoPrioritiesList(state).list[id]
  if (!model || model.isToggling || model.isDeleting) return null
  const { togglePin } =
    model.priority === USER_PRIORITY.PINNED
      ? pinnedPrioritiesListActions
      : autoPrioritiesListActions
  return togglePin({ model, id, priority: getToggledPriority(model.priority) })
}
