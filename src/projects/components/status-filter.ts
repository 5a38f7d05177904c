import { projectsFilterTemplate } from '~/core-components/choosing/selectors/projects-filter-template'
import { defaultFilterOptions } from '~/projects/status-filtering'
import { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'

/** The dialog in which a member chooses the statuses that a list shows. */
export const filterModalOptions = new FilterModalOptions({
  filterTemplate: projectsFilterTemplate,
  filterOptions: defaultFilterOptions,
})
