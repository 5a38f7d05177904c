/** As exports write dates, and as spreadsheets do where years come first. */
const DAY =
  /^(?:(?<month>\d{1,2})[-/](?<day>\d{1,2})[-/](?<year>\d{4}|\d{2})|(?<y>\d{4})[-/](?<m>\d{1,2})[-/](?<d>\d{1,2}))/
const TIME =
  /^(?:[\sT,]+(?<hours>\d{1,2}):(?<minutes>\d{2})(?::\d{2}(?:\.\d+)?)?\s*(?<half>[ap]m)?)?$/i

const toFullYear = (year: number) => {
  if (year > 99) return year
  return year + (year > 68 ? 1900 : 2000)
}

function toHours(hours: number, half = '') {
  if (!half || hours > 12) return hours
  return (hours % 12) + (half.toLowerCase() === 'pm' ? 12 : 0)
}

/**
 * The moment that a text such as "03/15/2024" or "03/15/2024 2:30 PM" names on this device, or null. A
 * day without a time is its noon, also where `isTimed` says that a written time is not to count. So is
 * one at midnight, which spreadsheets add to days, unless its time is known to count.
 */
export function readDate(text: string, isTimed?: boolean): number | null {
  const day = DAY.exec(text)
  const time = day && TIME.exec(text.slice(day[0].length))
  if (!time) return null
  const { month, day: dayOfMonth, year, y, m, d } = day.groups ?? {}
  const { hours, minutes = 0, half } = time.groups ?? {}
  const parts = [
    toFullYear(Number(year ?? y)),
    Number(month ?? m) - 1,
    Number(dayOfMonth ?? d),
  ] as const
  const at = [toHours(Number(hours ?? 0), half), Number(minutes)] as const
  const hasTime = hours !== undefined && (isTimed ?? (at[0] > 0 || at[1] > 0))
  const date = new Date(...parts, ...(hasTime ? at : ([12, 0] as const)))
  const isReal =
    date.getMonth() === parts[1] && date.getDate() === parts[2] && at[0] < 24 && at[1] < 60
  return isReal ? date.getTime() : null
}
