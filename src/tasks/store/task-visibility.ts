/*
 * Decides whether one entry of a task list shows. The checks run in a fixed order and the first
 * one to fail hides the entry: being a record, the folding of its milestone, the words of the
 * search, and last the filters for status, schedule and person. Milestones leave this path early,
 * and options without a status skip the last group.
 */
import { isRecord } from '~/core-utilities/is-record'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { FilterData, ListItem } from '~/state/lists/list-state'
import { removeByStatus, type StatusFilter } from '~/tasks/remove-by-status'
import { removeByUserAssignment, type UserFilter } from '~/tasks/remove-by-user-assignment'
import { removeByAssignmentStatus, type ScheduleFilter } from '~/tasks/task-filters'
import { isMilestone, type TaskListEntry } from '~/tasks/task-list-entry'
import { isVisibleByMilestone } from './milestone-folding'
import type { TaskFilter } from './task-filter'

const matches = applyAutoFilter(['name', 'description'], 1)

type WorkFilter = StatusFilter & ScheduleFilter & UserFilter

/** Whether a list filters by more than words: the template's tasks have no status, date or assignee. */
const filtersWork = (options: TaskFilter): options is TaskFilter & WorkFilter =>
  options.status !== undefined

/** Whether an entry shows. Milestones always do. */
export function isVisible(
  entry: ListItem<TaskListEntry>,
  filterData: Pick<Required<FilterData<TaskFilter>>, 'filter' | 'filterOptions'>,
) {
  if (!isRecord(entry)) return false
  // This has to come before folding and search, so that a milestone stays even when the words
  // match neither it nor its tasks.
  if (isMilestone(entry)) return true
  if (!isVisibleByMilestone(entry, filterData) || !matches(entry, filterData.filter)) return false
  const { filterOptions } = filterData
  // The three functions answer true for hiding, hence the negation: a task shows only if none of
  // them removes it.
  return (
    !filtersWork(filterOptions) ||
    !(
      removeByStatus(entry, filterOptions) ||
      removeByAssignmentStatus(entry, filterOptions) ||
      removeByUserAssignment(entry, filterOptions)
    )
  )
}
