import type { RecordLink } from '~/core-utilities/links'

/** A milestone as the server gives it. */
export interface MilestoneRecord {
  id: string
  collection: string
  name: string
  description?: string
  /** It groups the tasks of the project's template, and those of assets. */
  assetSpecific?: boolean
  project?: RecordLink
  metrics?: { taskCount?: number }
  /** Only in lists of tasks: its tasks are folded away. */
  isCollapsed?: boolean
}
