import type angular from 'angular'
import type { ReduxListSortOptions } from '~/state/lists/list-state'

export interface ListOptions<FilterOptions = object> {
  filterOptions: FilterOptions
  sortOptions: ReduxListSortOptions
}

/** What a screen's list is filtered by. The search box edits its text. */
export interface CurrentFilter<FilterOptions = object> extends ListOptions<FilterOptions> {
  filter: string
}

export interface FilterConfig<FilterOptions extends object = object>
  extends Partial<ListOptions<FilterOptions>> {
  /** Keeps changed options on the device, under this name. */
  cacheId?: string
  /** The page template of the filter dialog. */
  filterTemplate?: string
  initialFilter?: string | null
  isDefaultFilterOptions?(filterOptions: FilterOptions): boolean
  /** What the order goes by when there are no `sortOptions`. */
  defaultSortProperty?: string
  /** What the lists are published on; else the scope's member `controllerAs`, else the scope. */
  vm?: object
  controllerAs?: string
  /** For a search box that lives elsewhere than its list. */
  filterVm?: object
  filterScope?: angular.IScope
  enablePagination?: boolean
  pageSize?: number
}
