import { WallTime, writeWorkbook } from '~/platform/spreadsheet'
import type { Report } from './export-state'

const MOMENT = /^(\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d)([+-]\d\d):?(\d\d)$/
const DAY = /^\d{4}-\d\d-\d\d$/

/** Not every browser reads an offset without its colon. What is no date stays as it is. */
function toWallTime(value: unknown) {
  const text = String(value)
  if (DAY.test(text)) return new WallTime(new Date(`${text}T00:00`), false)
  const [, time, hours, minutes] = MOMENT.exec(text) ?? []
  return time ? new WallTime(new Date(`${time}${hours}:${minutes}`)) : value
}

/**
 * Lets a workbook show the dates of some columns as dates, each with the time that the clock showed
 * here, in summer and in winter.
 */
export const showWallTimes =
  (dateHeaders: readonly string[]) =>
  ({ list }: Report) => {
    for (const row of list)
      for (const header of dateHeaders) if (row[header]) row[header] = toWallTime(row[header])
  }

/** Null for an answer that is no report. */
export async function convertToExcel(answer: unknown) {
  const { headers = [], list } = Object(answer) as Partial<Report>
  return Array.isArray(list) && list.length > 0 ? writeWorkbook(headers, list) : null
}
