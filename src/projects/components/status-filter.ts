import { buildFilterTemplate, checkboxGroup } from '~/core-components/searching/filter-dialogs'
import { defaultFilterOptions } from '~/projects/status-filtering'
import { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'

/** The filter dialog of all lists of projects. */
export const projectsFilterTemplate = buildFilterTemplate(
  checkboxGroup({
    group: 'status',
    title: 'projects.filters.status.header.label',
    options: [
      { key: 'complete', label: 'status.complete.label', icon: 'status-mark complete' },
      { key: 'in_progress', label: 'status.in_progress.label', icon: 'status-mark in_progress' },
      { key: 'pending', label: 'status.pending.label', icon: 'status-mark pending' },
      { key: 'cancelled', label: 'status.cancelled.label', icon: 'status-mark cancelled' },
    ],
  }),
)

/** The dialog in which a member chooses the statuses that a list shows. */
export const filterModalOptions = new FilterModalOptions({
  filterTemplate: projectsFilterTemplate,
  filterOptions: defaultFilterOptions,
})
