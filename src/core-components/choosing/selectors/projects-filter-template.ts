import { buildFilterTemplate, checkboxGroup } from '~/core-components/searching/filter-dialogs'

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
