import { type Coordinate, readCoordinate } from './degrees'

const GAPS = /[\s,;]+/g

/** The number that a text begins with. */
const START = /^\s*[-+\u2212\u2013]?\d*(?:[.,]\d+)?/

/** "O" is the east in German and the west in Spanish, "V" the west in Swedish. */
const LETTERS = '[NSEWOVÖ](?!\\p{L})'

/** How the points of the compass begin where our members live: "southern", "südlich", "sur". */
const WORDS =
  'north|south|east|west|norte|sur|este|oeste|nord|nörd|süd|ost|öst|norr|syd|söder|väst|sud|est|ouest|ovest'

/** What belongs to a coordinate. Left unread, it could put a place on the other half of the globe. */
const TELLING = new RegExp(`[\\d°º˚]|(?<!\\p{L})(?:${LETTERS}|${WORDS})`, 'iu')

/** A decimal comma may part coordinates, too: each way to read two of them counts. */
const listPairs = (text: string) =>
  [...text.matchAll(GAPS)].flatMap(({ 0: gap, index }) => {
    const one = readCoordinate(text.slice(0, index))
    const other = readCoordinate(text.slice(index + gap.length))
    return one && other ? [[one, other]] : []
  })

const UNREAD: readonly Coordinate[] = [{ degrees: Number.NaN }]

/**
 * The coordinate or the pair of them that somebody has typed or pasted; none where there is nothing. A text
 * without a number, or one that could be another place, gives a single one that is "not a number".
 */
export function readCoordinates(text: string): readonly Coordinate[] {
  if (!text.trim()) return []
  const whole = readCoordinate(text)
  if (whole) return [whole]
  const [pair, ...others] = listPairs(text)
  if (pair && !others.length) return pair
  const [start = ''] = START.exec(text) ?? []
  if (TELLING.test(text.slice(start.length))) return UNREAD
  const begun = readCoordinate(start)
  return begun ? [begun] : UNREAD
}

/** A pair in the order of records, also where its letters name it the other way round. */
export function toLatLong(
  one: Coordinate,
  other: Coordinate,
): [latitude: number, longitude: number] {
  if (one.axis && one.axis === other.axis) return [Number.NaN, Number.NaN]
  return one.axis === 'longitude' || other.axis === 'latitude'
    ? [other.degrees, one.degrees]
    : [one.degrees, other.degrees]
}
