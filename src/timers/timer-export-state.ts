import { dayjs } from '~/core-utilities/dates'
import type { ExportState } from '~/state/exports/export-state'

/** A date is there while its flag is set; one that was cleared is null. */
export interface DateRange {
  useAfter: boolean
  afterDate?: Date | null
  useBefore: boolean
  beforeDate?: Date | null
}

export interface TimerExportFilter {
  dateRange: DateRange
}

/** Whose time is exported. */
export type TargetFilter =
  | { org: string }
  | { project: string; asset?: string }
  | { asset: string }
  | { target: { id: string; collection: string } }

export interface TimerExportTarget {
  targetFilter: TargetFilter
  targetData: {
    name: string
    typeName: 'organization' | 'project' | 'asset' | 'task'
    parentName?: string
    parentType?: 'project'
  }
}

/** The last moment of yesterday. */
export const getLastMidnight = () => dayjs().startOf('day').subtract(1, 'millisecond').toDate()

export type TimerExportState = ExportState<TimerExportTarget, TimerExportFilter>
