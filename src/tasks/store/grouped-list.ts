import { naturalCompare, sortByProperty } from '~/core-utilities/lists'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import { isVisibleItem } from '~/state/lists/displayed-list'
import { listItems } from '~/state/lists/item-maps'
import type { ItemMap, ListItem } from '~/state/lists/list-state'
import { isMilestone, isTask, type TaskListEntry } from '~/tasks/task-list-entry'
import { getMilestoneId } from './milestone-folding'

type Entry = ListItem<TaskListEntry>

/** By name, as people count. */
export const applySortOptions = <Named extends { name?: string }>(entries: Named[]) =>
  entries.sort(sortByProperty('name', true, true))

/**
 * Each milestone with its tasks after it, and last of all the tasks without one. A milestone that is
 * being deleted takes its tasks along.
 */
export function integrateMilestones(sorted: readonly Entry[]) {
  const groups = new Map<string, Entry[]>()
  const milestones: Entry[] = []
  let misc: Entry | undefined
  for (const entry of sorted) {
    if (isTask(entry)) {
      const id = getMilestoneId(entry)
      const group = groups.get(id)
      if (group) group.push(entry)
      else groups.set(id, [entry])
    } else if (entry.id === PLACEHOLDER_MILESTONE.id) misc = entry
    else if (isMilestone(entry) && !entry.isDeleting) milestones.push(entry)
  }
  return [...milestones, ...(misc ? [misc] : [])].flatMap((milestone) => [
    milestone,
    ...(groups.get(milestone.id) ?? []),
  ])
}

/** Sorts the entries of one list. Filters leave the names alone, and so the order of thousands. */
function rememberOrder() {
  let names: string[] = []
  let order: number[] = []
  return (entries: readonly Entry[]) => {
    const isKnown =
      entries.length === names.length && entries.every(({ name }, place) => name === names[place])
    if (!isKnown) {
      names = entries.map(({ name }) => name)
      // What was in order before is sorted at once when only a page has come.
      const places = names.map((_, place) => place)
      order = [
        ...order.filter((place) => place < names.length),
        ...places.slice(order.length),
      ].sort((a, b) => naturalCompare(names[a], names[b], true, true) || a - b)
    }
    return order.map((place) => entries[place] as Entry)
  }
}

/** Gives what a screen shows of a list of tasks. Whoever only counts it asks for no order. */
export function buildListToArray() {
  const sort = rememberOrder()
  return (
    { _hasSort: isSorted }: { _hasSort?: boolean },
    { list }: { list: ItemMap<TaskListEntry> },
  ) => {
    const entries = listItems(list)
    return integrateMilestones((isSorted === false ? entries : sort(entries)).filter(isVisibleItem))
  }
}
