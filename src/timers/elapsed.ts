import { serverNow } from '~/core-utilities/server-time'
import type { ActiveTimer } from './active-timer'
import { isRunning } from './active-timer'

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** The places of the units in what `calcElapsedTime` gives. */
export const ELAPSED_TIME_IDX = { DAY: 0, HOUR: 1, MIN: 2, SEC: 3 } as const

type TimeSplit = [days: number, hours: number, minutes: number, seconds: number]

/** Whole units only: what has not passed yet does not count. */
export const calcElapsedTime = (milliseconds: number): TimeSplit => [
  Math.floor(milliseconds / DAY),
  Math.floor(milliseconds / HOUR) % 24,
  Math.floor(milliseconds / MINUTE) % 60,
  Math.floor(milliseconds / 1000) % 60,
]

/** All the time of a timer by now, in ms. A clock that was set back takes nothing away. */
export function getElapsedTime(
  { totalTime, startedAt }: Partial<Pick<ActiveTimer, 'totalTime' | 'startedAt'>>,
  now = serverNow(),
) {
  const runs = isRunning({ startedAt: startedAt ?? null })
  return (totalTime ?? 0) + (runs ? Math.max(0, now - Number(startedAt)) : 0)
}

type Unit = [value: number, letter: string]

/** Days and hours, or hours and minutes. */
export function getLargestUnits(milliseconds: number): Unit[] {
  const [days, hours, minutes] = calcElapsedTime(milliseconds)
  const ofDay: Unit = [hours, 'H']
  return days ? [[days, 'D'], ofDay] : [ofDay, [minutes, 'M']]
}

const UNITS = ['days', 'hours', 'minutes', 'seconds']

/** "2 hours, 0 minutes, 5 seconds" */
export function describeElapsedTime(milliseconds: number) {
  const split = calcElapsedTime(milliseconds)
  const [days, hours] = split
  const first = days ? ELAPSED_TIME_IDX.DAY : hours ? ELAPSED_TIME_IDX.HOUR : ELAPSED_TIME_IDX.MIN
  return UNITS.map((unit, index) => `${split[index]} ${unit}`)
    .slice(first)
    .join(', ')
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** "07:05", "1:00:00" or "2:03:00:00". */
export function formatClock(milliseconds: number) {
  const split = calcElapsedTime(milliseconds)
  if (milliseconds < HOUR) return split.slice(ELAPSED_TIME_IDX.MIN).map(twoDigits).join(':')
  const [first, ...others] = milliseconds < DAY ? split.slice(ELAPSED_TIME_IDX.HOUR) : split
  return [first, ...others.map(twoDigits)].join(':')
}

/** "< 1 min", "01:30" or "1:02:05", without seconds. */
export function formatDuration(milliseconds: number) {
  if (milliseconds < MINUTE) return '< 1 min'
  const [days, hours, minutes] = calcElapsedTime(milliseconds)
  const time = [hours, minutes].map(twoDigits).join(':')
  return days ? `${days}:${time}` : time
}
