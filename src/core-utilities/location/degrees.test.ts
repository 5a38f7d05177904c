import { expect, it } from 'vitest'
import { toDecimalDegrees, toDegreesMinutesSeconds } from './degrees'

it.each([
  [48.5, 'lat', "48º 30' 0'' N"],
  [-122.25, 'lon', "122º 15' 0'' W"],
  [-33.8568, 'lat', "33º 51' 24'' S"],
] as const)('writes %d (%s) as %s, and reads it back', (value, kind, text) => {
  const written = toDegreesMinutesSeconds(value, kind)
  const { days, minutes, seconds, direction } = written
  expect(String(written)).toBe(text)
  expect(toDecimalDegrees(days, minutes, Number(seconds), direction)).toBeCloseTo(value, 3)
})

it('refuses what lies on no globe', () => {
  expect(() => toDegreesMinutesSeconds(91, 'lat')).toThrow(
    ' Degrees Latitude must be in the range of -90. to 90. ',
  )
  expect(() => toDegreesMinutesSeconds(-181, 'lon')).toThrow('Longitude')
})
