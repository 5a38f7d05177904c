import { dequal } from 'dequal'
import type { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'

/** What the filter dialog of a list opens with. */
export type FilterDialogOptions<FilterOptions = object> = Partial<
  ReturnType<FilterModalOptions<FilterOptions>['getOptions']>
>

/** Whether a list is filtered and sorted as it is by default. What cannot be compared differs. */
export function matchesDefaultOptions<FilterOptions>(
  options?: FilterDialogOptions<FilterOptions> | null,
) {
  const { filterOptions, sortOptions, defaultSortOptions } = options?.locals ?? {}
  const hasDefaultFilter = !filterOptions || options?.isDefaultFilterOptions?.(filterOptions)
  const hasDefaultOrder =
    !sortOptions || (defaultSortOptions && dequal(defaultSortOptions, sortOptions))
  return Boolean(hasDefaultFilter && hasDefaultOrder)
}
