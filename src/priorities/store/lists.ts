import { USER_PRIORITY } from '~/priorities/user-priority'
import { getFilterDataFromListState } from '~/state/lists/filter-data'
import { buildList } from './pin-list'
import { getAutoPrioritiesList, getPinnedPrioritiesList, type PinListState } from './selectors'

/** What the member has pinned. */
export const pinnedList = buildList({
  place: getPinnedPrioritiesList,
  priority: USER_PRIORITY.PINNED,
})

/** What the server put among the member's priorities. */
export const autoList = buildList({
  place: getAutoPrioritiesList,
  priority: USER_PRIORITY.AUTO_PINNED,
})

export const getPinnedFilterData = (slice: PinListState) =>
  getFilterDataFromListState(pinnedList.options, slice)
