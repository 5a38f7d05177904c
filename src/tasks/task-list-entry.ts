/*
 * Says what a list of tasks can hold and tells the two kinds apart by the collection of an entry,
 * narrowing its type for the caller.
 */
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { MILESTONE_COLLECTION } from '~/milestones/names'
import type { ListItem } from '~/state/lists/list-state'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from './names'
import type { TaskRecord } from './task-record'

/** Lists of tasks hold the milestones that group them, too. */
export type TaskListEntry = TaskRecord | MilestoneRecord

export const isMilestone = (entry: ListItem<TaskListEntry>): entry is ListItem<MilestoneRecord> =>
  entry.collection === MILESTONE_COLLECTION

/**
 * An asset's tasks have a collection of their own, so both names count. An entry of some third
 * collection fails both guards, so neither can stand for the negation of the other.
 */
export const isTask = (entry: ListItem<TaskListEntry>): entry is ListItem<TaskRecord> =>
  entry.collection === TASK_COLLECTION || entry.collection === ASSET_TASK_COLLECTION
