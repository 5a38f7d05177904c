/*
 * Decides which assets of a project are shown and in what order. A row has to pass the text search
 * first, then the checks for deletion, status and archiving. The list store takes both functions
 * and both defaults as its options.
 */
import { sortByProperty, sortByPropertyAccessor } from '~/core-utilities/lists'
import { buildLogger } from '~/projects/logger'
import type { AssetProjectRecord } from '~/projects/project-record'
import { defaultFilterOptions as allStatuses } from '~/projects/status-filtering'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { FilterData, ListItem, ReduxListSortOptions } from '~/state/lists/list-state'
import { removeByStatus, type StatusFilter } from '~/tasks/remove-by-status'

export interface AssetProjectFilter extends StatusFilter {
  /** Shows what was put away, too; no dialog offers it. */
  isArchived: boolean
}

export const defaultFilterOptions: AssetProjectFilter = { isArchived: false, ...allStatuses }
export const defaultSortOptions: ReduxListSortOptions = {
  currentMethod: 'ascending',
  property: 'name',
}

const logger = buildLogger('redux')
// The name holds that of the project too, which is the same in every row.
const matches = applyAutoFilter(['shortName', 'identifier'], 1)

export function isItemVisible(
  item: ListItem<AssetProjectRecord>,
  { filter, filterOptions }: Required<FilterData<AssetProjectFilter>>,
) {
  // `Object(item) !== item` holds for null, undefined and primitives, so these are hidden before
  // the search reads a field of them.
  if (Object(item) !== item || !matches(item, filter)) return false
  // An error in these checks hides the one row and is logged, so the rest of the list can still be
  // drawn.
  try {
    return (
      !item.isDeleting &&
      !removeByStatus(item, filterOptions) &&
      (filterOptions.isArchived || !item.isArchived)
    )
  } catch (err) {
    logger.error({ err, item, filterOptions }, 'error with isItemVisible')
    return false
  }
}

/**
 * Sorts in place and returns the same array. With 'none' the rows go by ascending id, which gives
 * a fixed order.
 */
export const applySortOptions = (
  items: ListItem<AssetProjectRecord>[],
  { currentMethod, property }: ReduxListSortOptions,
) =>
  items.sort(
    currentMethod === 'none'
      ? sortByProperty('id', true)
      : sortByPropertyAccessor(
          (item) => item[property as keyof AssetProjectRecord],
          currentMethod !== 'descending',
          true,
        ),
  )
