import type { CsvColumn } from '~/core-utilities/csv-import'

interface PlanColumn extends CsvColumn {
  min?: number
  max?: number
  /** It only says what an import shall do. */
  excludeFromDownload?: boolean
}

const TEXT = { type: 'string' } as const
const NUMBER = { type: 'number' } as const
const BOOLEAN = { type: 'boolean' } as const
const COMMAND = { type: 'string', excludeFromDownload: true } as const
/** It tells how things stand, and an import changes none of that. */
const STANDING = { type: 'string', excluded: true } as const

const TWO_WEEKS = 14 * 24 * 60

/** The columns of a project's plan, in the order of the file. */
export const HEADERS: Record<string, PlanColumn> = {
  milestone_name: TEXT,
  milestone_name_update: COMMAND,
  milestone_name_delete: COMMAND,
  milestone_description: TEXT,
  task_name: TEXT,
  task_name_update: COMMAND,
  task_name_delete: COMMAND,
  task_description: TEXT,
  task_scheduled: { type: 'date', timeFlag: 'task_use_time' },
  task_use_time: BOOLEAN,
  task_duration: { type: 'number', min: 0, max: TWO_WEEKS },
  task_duration_unit: TEXT,
  task_assignment: STANDING,
  task_scheduled_comment: TEXT,
  task_status: STANDING,
  requirement_name: TEXT,
  requirement_name_update: COMMAND,
  requirement_name_delete: COMMAND,
  requirement_description: TEXT,
  requirement_type: TEXT,
  requirement_status: STANDING,
  file_requirement_max: NUMBER,
  file_requirement_min: NUMBER,
  file_requirement_enforced: BOOLEAN,
}

export const getExportHeaders = () =>
  Object.fromEntries(
    Object.entries(HEADERS).filter(([, { excludeFromDownload }]) => !excludeFromDownload),
  )

const NOT_IN_TEMPLATE = ['task_duration', 'task_duration_unit', 'task_assignment']

/** The headers of a file to start with. */
export const IMPORT_TEMPLATE = Object.keys(getExportHeaders())
  .filter((name) => !NOT_IN_TEMPLATE.includes(name))
  .join()
