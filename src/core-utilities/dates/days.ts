const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const NOON = 12 * HOUR

/** The clocks of the world differ by such steps. What is kept between them is the noon of no place. */
const STEP = 15 * MINUTE

const floorMod = (value: number, size: number) => ((value % size) + size) % size

/**
 * A day without a time is kept as the noon of whoever chose it. This is the midnight, in UTC, of the day
 * that they meant, for somebody whose clock is `offset` ms ahead of UTC: their own noon is a day of
 * theirs, any other that of a place between ten hours behind UTC and thirteen ahead.
 */
export function findMeantDay(noon: number, offset: number) {
  const here = noon + offset
  const isOfHere = floorMod(here, DAY) === NOON || noon % STEP !== 0
  return Math.floor((isOfHere ? here : noon + HOUR) / DAY) * DAY
}

/** How a day without a time is kept. */
export function toNoon(date: Date) {
  const noon = new Date(date)
  noon.setHours(12, 0, 0, 0)
  return noon
}

/**
 * Lets a day without a time be the same on every clock: where it would be another day here, this gives
 * the noon of the one that was meant. The result is shown, compared and edited as any other date.
 */
export function toDayHere<When extends Date | number | null | undefined>(noon: When): When {
  if (noon === null || noon === undefined) return noon
  const date = new Date(noon)
  const day = new Date(findMeantDay(date.getTime(), -date.getTimezoneOffset() * MINUTE))
  // They are never further apart than a day.
  if (day.getUTCDate() === date.getDate()) return noon
  const meant = new Date(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate(), 12)
  return (typeof noon === 'number' ? meant.getTime() : meant) as When
}

/** What a clock here shows of a date that may have no time. */
export const getShownDate = <When extends Date | number | null | undefined>(
  date: When,
  hasTime?: boolean | null,
) => (hasTime ? date : toDayHere(date))
