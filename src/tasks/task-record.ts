import type { RecordLink } from '~/core-utilities/links'
import type { PeopleRecord } from '~/personnel/people-record'
import type { TaskStatus } from './task-status'

type LinkedName = RecordLink & { name?: string }

/** Counts of what a task asks for. */
export interface RequirementMetrics {
  reqCount?: number
  reqCancelled?: number
  reqSubmitted?: number
  reqApproved?: number
}

/** A task of any kind as the server gives it; dates are in milliseconds. */
export interface TaskRecord {
  id: string
  /** Tells tasks from milestones, and an asset's tasks from the others. */
  collection: string
  name: string
  description?: string
  status?: TaskStatus
  /** Those that the member may give it now. */
  validStatuses?: readonly TaskStatus[]
  isPrivate?: boolean
  /** It belongs to the project's template. */
  assetSpecific?: boolean
  scheduled?: number
  scheduledBy?: PeopleRecord
  useTime?: boolean
  /** In minutes. */
  duration?: number
  assignedTo?: PeopleRecord
  milestone?: LinkedName
  project?: RecordLink
  /** Of an asset's task only, as are the next two. */
  assetProject?: RecordLink
  /** The template's task that it was made from. */
  task?: RecordLink | null
  ast?: string
  submittedOn?: number
  submittedBy?: PeopleRecord
  approvedOn?: number
  approvedBy?: PeopleRecord
  cancelledOn?: number
  cancelledBy?: PeopleRecord
  metrics?: RequirementMetrics
  isPinned?: boolean
}
