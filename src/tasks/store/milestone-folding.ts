/*
 * Tells which milestones of a task list are folded, and works out the filter options after one was
 * toggled. The folded record holds exceptions to a general state that "all" sets.
 */
import { getLinkId } from '~/core-utilities/links'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import type { FilterData } from '~/state/lists/list-state'
import type { FoldedMilestones, TaskFilter } from './task-filter'

/** Tasks without a milestone have a group of their own. */
export const getMilestoneId = (task: object) =>
  getLinkId(task, 'milestone') ?? PLACEHOLDER_MILESTONE.id

/**
 * An id that is missing counts as folded under "all" and as open otherwise.
 */
export const isCollapsed = (folded: FoldedMilestones, milestoneId: string) =>
  folded.all ? folded[milestoneId] !== false : folded[milestoneId] === true

type TaskFilterData = Pick<Required<FilterData<TaskFilter>>, 'filterOptions'>

export const isVisibleByMilestone = (task: object, { filterOptions }: TaskFilterData) =>
  !isCollapsed(filterOptions.milestone.id, getMilestoneId(task))

/**
 * From { all: true }, toggling "a" gives { all: true, a: false }; toggling it again drops the
 * entry.
 */
function toggle(folded: FoldedMilestones, id: string): FoldedMilestones {
  // Every exception goes, so { all: true, a: false } becomes {}.
  if (id === 'all') return folded.all ? {} : { all: true }
  const { [id]: known, ...others } = folded
  return known === undefined ? { ...folded, [id]: !folded.all } : others
}

/** The filter options after a milestone, or "all", was folded or opened. */
export const updateMilestoneIdFilter = (
  id: string,
  { filterOptions }: TaskFilterData,
): TaskFilter => ({
  ...filterOptions,
  milestone: { ...filterOptions.milestone, id: toggle(filterOptions.milestone.id, id) },
})
