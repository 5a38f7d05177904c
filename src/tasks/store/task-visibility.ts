import { isRecord } from '~/core-utilities/is-record'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { FilterData, ListItem } from '~/state/lists/list-state'
import { removeByStatus } from '~/tasks/remove-by-status'
import { removeByUserAssignment } from '~/tasks/remove-by-user-assignment'
import { removeByAssignmentStatus } from '~/tasks/task-filters'
import { isMilestone, type TaskListEntry } from '~/tasks/task-list-entry'
import { isVisibleByMilestone } from './milestone-folding'
import type { TaskFilter } from './task-filter'

const matches = applyAutoFilter(['name', 'description'], 1)

/** Whether an entry shows. Milestones always do, and tasks pass what their list can filter by. */
export function isVisible(
  entry: ListItem<TaskListEntry>,
  { filter, filterOptions }: Pick<Required<FilterData<TaskFilter>>, 'filter' | 'filterOptions'>,
) {
  if (!isRecord(entry)) return false
  if (isMilestone(entry)) return true
  const { status, dateRange, user } = filterOptions
  return (
    isVisibleByMilestone(entry, { filterOptions }) &&
    matches(entry, filter) &&
    !(status && removeByStatus(entry, { status })) &&
    !(dateRange && removeByAssignmentStatus(entry, { ...filterOptions, dateRange })) &&
    !(user && removeByUserAssignment(entry, { ...filterOptions, user }))
  )
}
