import { type Coordinate, readCoordinate } from './degrees'

const GAPS = /[\s,;]+/g

/** The number that a text begins with. */
const START = /^\s*[-+\u2212\u2013]?\d*(?:[.,]\d+)?/

/**
 * What belongs to a coordinate. Left unread, it could put a place on the other half of the globe. "O" is the
 * east in German and the west in Spanish, "V" the west in Swedish.
 */
const TELLING = /[\d°º˚]|(?<!\p{L})[NSEWOVÖ](?!\p{L})/iu

/** A decimal comma may part coordinates, too: each way to read two of them counts. */
const listPairs = (text: string) =>
  [...text.matchAll(GAPS)].flatMap(({ 0: gap, index }) => {
    const one = readCoordinate(text.slice(0, index))
    const other = readCoordinate(text.slice(index + gap.length))
    return one && other ? [[one, other]] : []
  })

/**
 * The coordinate or the pair of them that somebody has typed or pasted; none where there is no number. A text
 * that can't be read to its end gives a single one that is "not a number".
 */
export function readCoordinates(text: string): readonly Coordinate[] {
  const whole = readCoordinate(text)
  if (whole) return [whole]
  const [pair, ...others] = listPairs(text)
  if (pair && !others.length) return pair
  const [start = ''] = START.exec(text) ?? []
  if (TELLING.test(text.slice(start.length))) return [{ degrees: Number.NaN }]
  const begun = readCoordinate(start)
  return begun ? [begun] : []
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
