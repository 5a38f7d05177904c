/*
 * Sets the options for the window that filters and sorts a project's assets, and for the
 * components connected to that list. Both start from the defaults in the store, so the window
 * opens with the same choices that the list begins with.
 */
import { projectsFilterTemplate } from '~/projects/components/status-filter'
import { defaultFilterOptions, defaultSortOptions } from '~/projects/store/asset-project-filter'
import { reduxList } from '~/projects/store/asset-project-list'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'

export const filterModalOptions = new FilterModalOptions({
  filterTemplate: projectsFilterTemplate,
  filterOptions: defaultFilterOptions,
  sortOptions: defaultSortOptions,
})

/** The list starts and ends with its page, not with its component. */
export const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options, {
  filterModalOptions,
  autoInit: false,
})
