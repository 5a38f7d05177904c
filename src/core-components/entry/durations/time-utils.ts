export const MINUTES_IN_HOUR = 60
export const MINUTES_IN_DAY = 24 * MINUTES_IN_HOUR
export const MINUTES_IN_WEEK = 7 * MINUTES_IN_DAY
export const MINUTES_IN_MONTH = 30 * MINUTES_IN_DAY
export const MINUTES_IN_YEAR = 365 * MINUTES_IN_DAY

export const CONVERSIONS = {
  minutes: 1,
  hours: MINUTES_IN_HOUR,
  days: MINUTES_IN_DAY,
  weeks: MINUTES_IN_WEEK,
  months: MINUTES_IN_MONTH,
  years: MINUTES_IN_YEAR,
} as const

export type DurationUnit = keyof typeof CONVERSIONS

type Duration = number | null | undefined

export const getConversion = (unit?: string): number | undefined =>
  CONVERSIONS[unit as DurationUnit]

/** The unit that a number of minutes reads best in. */
export function getDurationUnit(duration: Duration): DurationUnit | 'default' {
  if (!duration) return 'default'
  if ([1, 2].includes(duration / MINUTES_IN_WEEK)) return 'weeks'
  if (duration >= MINUTES_IN_DAY) return 'days'
  return duration >= MINUTES_IN_HOUR ? 'hours' : 'minutes'
}

/**
 * Whole minutes. A shown value such as 0.1333333333 hours stands for 8 of them: what its cut decimals
 * and binary fractions lack is made good before the rest is dropped.
 */
export function convertToMinutes(duration: Duration, unit?: string) {
  const minutes = getConversion(unit)
  return duration && minutes ? Math.floor(Number((duration * minutes).toFixed(3))) : duration
}

/** To ten significant digits. */
export function convertFromMinutes(duration: Duration, unit?: string) {
  const minutes = getConversion(unit)
  return duration && minutes ? Number((duration / minutes).toPrecision(10)) : duration
}
