import { sortByProperty } from '~/core-utilities/lists'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import { isVisibleItem } from '~/state/lists/displayed-list'
import type { ItemMap, ListItem } from '~/state/lists/list-state'
import { isMilestone, isTask, type TaskListEntry } from '~/tasks/task-list-entry'
import type { TaskRecord } from '~/tasks/task-record'
import { getMilestoneId } from './milestone-folding'

type Task = ListItem<TaskRecord>
type Milestone = ListItem<MilestoneRecord>

/** By name, as people count. */
export const applySortOptions = <Entry extends { name?: string }>(entries: Entry[]) =>
  entries.sort(sortByProperty('name', true, true))

/**
 * Each milestone with its tasks after it, and last of all the tasks without one. A milestone that is
 * being deleted takes its tasks along.
 */
export function integrateMilestones(
  tasks: readonly Task[],
  milestones: readonly Milestone[],
  byId: ReadonlyMap<string, Milestone>,
): ListItem<TaskListEntry>[] {
  const groups = new Map<string, Task[]>()
  for (const task of tasks) {
    const id = getMilestoneId(task)
    const group = groups.get(id)
    if (group) group.push(task)
    else groups.set(id, [task])
  }
  const misc = byId.get(PLACEHOLDER_MILESTONE.id)
  const shown = milestones.filter((milestone) => milestone !== misc && !milestone.isDeleting)
  return [...shown, ...(misc ? [misc] : [])].flatMap((milestone) => [
    milestone,
    ...(groups.get(milestone.id) ?? []),
  ])
}

/** What a screen shows of a list of tasks. Whoever only counts it asks for no order. */
export function listToArray(
  { _hasSort: isSorted }: { _hasSort?: boolean },
  { list }: { list: ItemMap<TaskListEntry> },
) {
  const tasks: Task[] = []
  const milestones: Milestone[] = []
  for (const id in list) {
    const entry = list[id] as ListItem<TaskListEntry>
    if (!isVisibleItem(entry)) continue
    if (isTask(entry)) tasks.push(entry)
    else if (isMilestone(entry)) milestones.push(entry)
  }
  const byId = new Map(milestones.map((milestone) => [milestone.id, milestone]))
  return isSorted === false
    ? integrateMilestones(tasks, milestones, byId)
    : integrateMilestones(applySortOptions(tasks), applySortOptions(milestones), byId)
}
