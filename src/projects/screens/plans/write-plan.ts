import { dayjs } from '~/core-utilities/dates'
import { mapInSlices } from '~/core-utilities/map-in-slices'
import { writeCsv } from '~/platform/csv'

type PlanRow = Record<string, unknown>

const DAY = 'MM/DD/YYYY'
const TIME = `${DAY} h:mm A`

function showDate(value: unknown, useTime: unknown) {
  const date = dayjs(value as number | string)
  if (!value || !date.isValid()) return value
  return date.format(useTime === true ? TIME : DAY)
}

/** The text of the file that has the given columns, and what the server added to them. */
export async function writePlan(rows: readonly PlanRow[], columns: readonly string[]) {
  const blank = Object.fromEntries(columns.map((column) => [column, '']))
  const records = await mapInSlices(rows, (row) => {
    const record: PlanRow = { ...blank, ...row }
    const { task_scheduled: date, task_use_time: useTime } = record
    if (date !== undefined && useTime !== undefined) record.task_scheduled = showDate(date, useTime)
    return record
  })
  return writeCsv(records)
}
