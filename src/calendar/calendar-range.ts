const MINUTE = 60_000
/** So many days of the months around it are shown with a month. */
const MARGIN = 7

export interface DateRange {
  start: Date
  end: Date
}

/** What is loaded to show the month of a date. */
export function getDateRange(date: Date): DateRange {
  const [year, month] = [date.getFullYear(), date.getMonth()]
  return {
    start: new Date(year, month, 1 - MARGIN),
    end: new Date(year, month + 1, MARGIN, 23, 59, 59, 999),
  }
}

/** What the agenda lists: from a date on, all that is loaded with it. */
export const getAgendaRange = (date: Date): DateRange => ({
  start: new Date(date.getFullYear(), date.getMonth(), date.getDate()),
  end: getDateRange(date).end,
})

export const rangesAreEqual = (a?: DateRange | null, b?: DateRange | null) =>
  a && b ? a.start.getTime() === b.start.getTime() && a.end.getTime() === b.end.getTime() : !a && !b

/** The server's name of the month of a moment: the minutes until it began, there. */
export function floorMonth(moment: number) {
  const date = new Date(moment)
  return Date.UTC(date.getFullYear(), date.getMonth()) / MINUTE
}

export const getMonthKey = ({ start, end }: DateRange) =>
  floorMonth((start.getTime() + end.getTime()) / 2)
