/*
 * Checks both directions between decimal degrees and written coordinates:
 * `toDegreesMinutesSeconds` and `toDecimalDegrees` as a round trip, `readCoordinate` on the many
 * ways to type one. Text from `convertDMS` has to be readable too.
 */
import { expect, it } from 'vitest'
import { convertDMS } from './coordinates'
import { readCoordinate, toDecimalDegrees, toDegreesMinutesSeconds } from './degrees'

it.each([
  [48.5, 'lat', "48º 30' 0'' N"],
  [-122.25, 'lon', "122º 15' 0'' W"],
  [-33.8568, 'lat', "33º 51' 24'' S"],
] as const)('writes %d (%s) as %s, and reads it back', (value, kind, text) => {
  const written = toDegreesMinutesSeconds(value, kind)
  const { days, minutes, seconds, direction } = written
  expect(String(written)).toBe(text)
  // Whole seconds lose up to half a second, about 0.00014 degrees, so only three decimals can
  // match: 33° 51' 24'' reads back as 33.85667, not 33.8568.
  expect(toDecimalDegrees(days, minutes, Number(seconds), direction)).toBeCloseTo(value, 3)
})

it.each([
  ['33.8688 S', -33.8688, 'latitude'],
  ['w 70.6693', -70.6693, 'longitude'],
  ['33° 52\' 7.7" S', -33.86881, 'latitude'],
  ["33º 52' 8'' N", 33.86889, 'latitude'],
  ['151° 12.5′ E', 151.20833, 'longitude'],
  ['−33° 30′', -33.5, undefined],
  ['33 30 0 S', -33.5, 'latitude'],
  ["33° 75' N", Number.NaN, 'latitude'],
])('reads %s as it is written', (text, degrees, axis) => {
  const read = readCoordinate(text)
  // 75 minutes give `NaN` degrees but keep the axis, and `toEqual` takes `NaN` as equal to itself.
  expect([Number(read?.degrees.toFixed(5)), read?.axis]).toEqual([degrees, axis])
})

it('reads what the app itself shows, and no text that is more than one coordinate', () => {
  // The comma parts latitude from longitude; the blank left before the second is allowed by the
  // pattern.
  const shown = convertDMS(-33.8688, -70.6693).split(',').map(readCoordinate)
  expect(shown.map((one) => one?.degrees.toFixed(3))).toEqual(['-33.869', '-70.669'])
  expect(['33.8 70.6', '12.5abc', '1e5', 'S 33 W', 'S', ''].map(readCoordinate)).toEqual(
    Array(6).fill(undefined),
  )
})

it('refuses what lies on no globe', () => {
  expect(() => toDegreesMinutesSeconds(91, 'lat')).toThrow(
    ' Degrees Latitude must be in the range of -90. to 90. ',
  )
  expect(() => toDegreesMinutesSeconds(-181, 'lon')).toThrow('Longitude')
})
