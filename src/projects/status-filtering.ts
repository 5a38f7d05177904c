import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { FilterData } from '~/state/lists/list-state'
import { allOn, removeByStatus, type StatusFilter } from '~/tasks/remove-by-status'
import { PROJECT_STATUSES } from './project-status'

/** Of projects, and of assets in them. The dialog has no box for rejections: they follow "All". */
export const defaultFilterOptions: StatusFilter = { status: allOn(PROJECT_STATUSES) }

/** What the lists have in common that are searched and show only some statuses. */
export const buildStatusFiltering = <Item extends { status?: string }>(
  searched: readonly string[],
) => {
  const matches = applyAutoFilter([...searched], 1)
  return {
    useAutoFilter: true,
    useFilterOptions: true,
    defaultFilterOptions,
    isVisible: (item: Item, { filter, filterOptions }: Required<FilterData<StatusFilter>>) =>
      matches(item, filter) && !removeByStatus(item, filterOptions),
  }
}
