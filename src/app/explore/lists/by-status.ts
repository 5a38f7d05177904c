/*
 * Builds list options that join a text search with a filter by status.
 */
import { applyAutoFilter } from '~/state'
import type { FilterData } from '~/state/lists/list-state'
import { removeByStatus, type StatusFilter } from '~/tasks/remove-by-status'

export const defaultFilterOptions: StatusFilter = {
  status: { cancelled: true, pending: true, in_progress: true, complete: true },
}

interface Filtered {
  status?: string
}

/** What the lists have in common that are searched and show only some statuses. */
export const buildStatusFiltering = <Item extends Filtered>(searched: readonly string[]) => {
  // The spread hands on a copy, so the caller's readonly array stays its own.
  const matches = applyAutoFilter([...searched], 1)
  return {
    useFilterOptions: true,
    defaultFilterOptions,
    // An item has to pass both tests; one that fails the search is not checked for its status.
    isVisible: (item: Item, { filter, filterOptions }: Required<FilterData<StatusFilter>>) =>
      matches(item, filter) && !removeByStatus(item, filterOptions),
  }
}
