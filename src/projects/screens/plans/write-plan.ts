import { dayjs, formatAs, getZoneName, isMoment, toDayHere } from '~/core-utilities/dates'
import { mapInSlices } from '~/core-utilities/map-in-slices'
import { writeCsv } from '~/platform/csv'

type PlanRow = Record<string, unknown>

function showDate(value: unknown, useTime: unknown) {
  const date = value ? dayjs(value as number | string).toDate() : null
  if (!isMoment(date)) return value
  return useTime === true ? formatAs.planMoment(date) : formatAs.planDay(toDayHere(date))
}

/** What a member should know of the dates in a file, for the message that says it. */
export const describePlanDates = () => ({
  zone: getZoneName(),
  example: formatAs.planMoment(new Date(2024, 2, 15, 14, 30)),
})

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
