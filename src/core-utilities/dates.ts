import dayjs, { type Dayjs } from 'dayjs'
import localizedFormat from 'dayjs/plugin/localizedFormat'
import relativeTime from 'dayjs/plugin/relativeTime'

dayjs.extend(localizedFormat)
dayjs.extend(relativeTime)

export { type Dayjs, dayjs }

/** False also for numbers and dates that are no moment, such as an endless one. */
export const isMoment = (value: unknown): value is number | Date =>
  (typeof value === 'number' || value instanceof Date) && !Number.isNaN(new Date(value).getTime())

/**
 * Works each text out once: of a number by its value, of a date object by its identity. So a date
 * object that has been shown is not to be changed.
 */
export function buildDateFormatter(format: string) {
  const texts = { ofNumbers: new Map<unknown, string>(), ofDates: new WeakMap<Date, string>() }
  return (value: number | Date) => {
    const cache = value instanceof Date ? texts.ofDates : texts.ofNumbers
    const known = cache.get(value as never)
    if (known !== undefined) return known
    const text = dayjs(value).format(format)
    cache.set(value as never, text)
    return text
  }
}
