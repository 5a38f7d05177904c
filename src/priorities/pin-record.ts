import type { TaskRecord } from '~/tasks/task-record'

/** What a pin shows of the place of its record. */
export interface PinMetadata {
  parentName?: string
  organizationName?: string
  assetId?: string
}

/** Tasks, as a rule; of other records only what they share with them. */
export type PinTarget = Partial<TaskRecord> & { lastUpdated?: number }

/** A member's pin as the server gives it, with a copy of what is pinned. */
export interface PinRecord {
  id: string
  priority: number
  serverPriority?: number | null
  target?: PinTarget
  metadata?: PinMetadata | null
  lastUpdated?: number
  /** On its way to the other list, in which it stands already. */
  isToggling?: boolean
}
