import dayjs, { type Dayjs } from 'dayjs'
import relativeTime from 'dayjs/plugin/relativeTime'

dayjs.extend(relativeTime)

export { getShownDate, toDayHere, toNoon } from './days'
export { DATE_FORMATS, formatAs, getZoneName } from './formats'
export { today$ } from './today'
export { type Dayjs, dayjs }

/** False also for numbers and dates that are no moment, such as an endless one. */
export const isMoment = (value: unknown): value is number | Date =>
  (typeof value === 'number' || value instanceof Date) && !Number.isNaN(new Date(value).getTime())
