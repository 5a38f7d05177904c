import { findMeantDay } from '../../../src/core-utilities/dates/days'
import { invalid, isLine, isTime } from '../../model'

const PARTS = /'[^']*'|yyyy|MM?|dd?|HH?|mm|ss|Z/g

const PLACES = { y: 'year', M: 'month', d: 'day', H: 'hour', m: 'minute', s: 'second' } as const

/** What a report is asked for when it does not say so. */
const USUAL_PATTERN = "yyyy-MM-dd'T'HH:mm:ssZ"

function buildFormat(timeZone: string) {
  try {
    return new Intl.DateTimeFormat('en-US', {
      timeZone,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
      second: 'numeric',
      timeZoneName: 'longOffset',
    })
  } catch {
    throw invalid(`There is no time zone ${timeZone}.`)
  }
}

/** Each cell asks for the same one, and to build it takes longer than to write a date. */
let latest = { zone: 'UTC', format: buildFormat('UTC') }

function formatFor(zone: string) {
  if (latest.zone !== zone) latest = { zone, format: buildFormat(zone) }
  return latest.format
}

/** How a request wants its dates written. It is repeated in every row, so it can't be long. */
export function readPattern(asked: unknown, usual: string) {
  const pattern = asked || usual
  if (!isLine(pattern)) throw invalid('A date format is a short text.')
  return pattern
}

type Parts = Map<string, string>

const partsOf = (moment: number, zone: unknown): Parts =>
  new Map(
    formatFor(typeof zone === 'string' ? zone : 'UTC')
      .formatToParts(moment)
      .map(({ type, value }) => [type, value]),
  )

const offsetOf = (parts: Parts) =>
  (parts.get('timeZoneName') ?? '').replace(/GMT|:/g, '') || '+0000'

/**
 * A moment as a report is asked to write it: the pattern and the time zone come with the request. What
 * is no moment, as in records from before a rule, stands there as it is.
 */
export function writeDate(moment: string | number | boolean, asked: unknown, zone: unknown) {
  if (!isTime(moment)) return String(moment)
  const parts = partsOf(moment, zone)
  return readPattern(asked, USUAL_PATTERN).replace(PARTS, (part) => {
    if (part.startsWith("'")) return part.slice(1, -1)
    if (part === 'Z') return offsetOf(parts)
    const place = PLACES[part[0] as keyof typeof PLACES]
    return Number(parts.get(place)).toString().padStart(part.length, '0')
  })
}

const MINUTE = 60_000

/** A day without a time, in the same pattern as far as it names the day. */
export function writeDay(noon: string | number | boolean, asked: unknown, zone: unknown) {
  if (!isTime(noon)) return String(noon)
  const [, sign, hours, minutes] = /([+-])(\d\d)(\d\d)/.exec(offsetOf(partsOf(noon, zone))) ?? []
  const offset = Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes)) * MINUTE
  const [pattern = ''] = /^.*[yMd]/.exec(readPattern(asked, USUAL_PATTERN)) ?? []
  return writeDate(findMeantDay(noon, offset), pattern, 'UTC')
}
