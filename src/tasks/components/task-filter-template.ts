import {
  buildFilterTemplate,
  checkboxGroup,
  dateRangeSection,
} from '~/core-components/searching/filter-dialogs'
import { getWord, TASK_STATUSES } from '~/tasks/task-status'

/** As they matter to whoever checks the work: what is done comes first. */
const statuses = [...TASK_STATUSES].reverse().map((status) => ({
  key: status,
  label: getWord(status),
  icon: `status-mark ${status}`,
}))

export const statusSection = checkboxGroup({
  group: 'status',
  title: 'tasks.filters.status.header.label',
  options: statuses,
})

/**
 * Lists keep the choice of schedule statuses under one of two names. On the home cancelled work comes
 * and goes with "All".
 */
export const buildScheduleSection = (group: 'calStat' | 'scheduleStatus') =>
  checkboxGroup({
    group,
    title: 'tasks.filters.schedule.header.label',
    options: [
      { key: 'complete', label: 'schedule.complete.label' },
      { key: 'past_due', label: 'schedule.past_due.label' },
      { key: 'imminent', label: 'schedule.imminent.label' },
      { key: 'scheduled', label: 'schedule.scheduled.label' },
      { key: 'not_scheduled', label: 'schedule.not_scheduled.label' },
      ...(group === 'calStat'
        ? [{ key: 'cancelled', label: 'schedule.cancelled.label' } as const]
        : []),
    ],
  })

/** Only for lists that tell an asset's own tasks from those of the template. */
const originSection = `<div ng-if="filterDialog.filterOptions.showTasks">${checkboxGroup({
  group: 'tasks',
  title: 'tasks.filters.types.header.label',
  options: [
    { key: 'project', label: 'tasks.filters.types.project.label' },
    { key: 'asset', label: 'tasks.filters.types.asset.label' },
  ],
})}</div>`

const assignmentSection = checkboxGroup({
  group: 'user',
  title: 'tasks.filters.user.header.label',
  options: [
    { key: 'assignedByUser', label: 'tasks.filters.user.byme.label' },
    { key: 'assignedToUser', label: 'tasks.filters.user.tome.label' },
    { key: 'assignedToTeam', label: 'tasks.filters.user.toteam.label' },
    { key: 'assignedToNone', label: 'tasks.filters.user.unassigned.label' },
    { key: 'assignedToAny', label: 'tasks.filters.user.other.label' },
  ],
})

/** The filter dialog of lists of tasks. */
export const taskFilterTemplate = buildFilterTemplate(
  originSection,
  assignmentSection,
  statusSection,
  buildScheduleSection('calStat'),
  dateRangeSection,
)

/** The filter dialog of what one task asks for. */
export const requirementFilterTemplate = buildFilterTemplate(
  checkboxGroup({
    group: 'status',
    title: 'requirements.statuses.filters.header.label',
    all: 'requirements.statuses.filters.all.label',
    options: statuses,
  }),
)
