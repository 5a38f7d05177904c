/*
 * Tests how a trail of positions is thinned out, merged and cut to a span of time, and which text
 * tells where its last known place is. Nearly all positions lie on one line to the north, so a
 * distance in feet is enough to place an entry.
 */
import { describe, expect, it } from 'vitest'
import { convertDMS, createGeoJsonPoint } from './coordinates'
import { renderLocationText } from './location-text'
import {
  cleanupLocations,
  extractLocation,
  type GPSEntry,
  getLoc,
  mergeLoc,
} from './position-trail'

/**
 * In degrees of latitude: with the earth radius that `getDistance` uses, 0.0001 degrees are 36.49
 * feet.
 */
const FOOT = 0.0001 / 36.49
/** Along a line to the north, so many feet from its beginning. */
const at = (tim: number, feet: number): GPSEntry => ({ tim, lat: 50 + feet * FOOT, lon: 8 })
const timesOf = (loc: readonly GPSEntry[]) => loc.map(({ tim }) => tim)

describe('a trail', () => {
  const readings = [0, 36, 72, 109, 145].map((feet, index) => at(index, feet))

  it('keeps live readings that are 50 feet from the last one kept', () => {
    // Each reading is measured against the last one kept: 36 feet is dropped, 72 stays, 109 is
    // only 37 further and goes, 145 is 73 further and stays.
    expect(timesOf(readings.reduce(getLoc, []))).toEqual([0, 2, 4])
  })

  it('keeps of a list those that are 50 feet from the reading just before', () => {
    // A dropped entry still becomes the one to measure from, so steps of 36 or 37 feet never reach
    // 50 and only the first stays.
    expect(timesOf(cleanupLocations(readings))).toEqual([0])
  })

  it('notes once that the place was lost, and when it was back', () => {
    const lost = [{ tim: 5 }, { tim: 6 }, at(7, 145)]
    // The entry at 6 repeats the loss at 5. The one at 7 stays although it is where 4 was, because
    // the entry before it has no place.
    expect(timesOf(cleanupLocations([...lost, at(4, 145)]))).toEqual([4, 5, 7])
  })

  it('takes of two entries of one time that of the first list, and leaves a lone list alone', () => {
    const [first, second] = [at(1, 0), { ...at(1, 500), val: 'Elsewhere' }]
    expect(mergeLoc([first], [second, at(2, 900)])).toEqual([first, at(2, 900)])
    // With one list empty nothing is thinned out, so all five readings stay.
    expect(mergeLoc([], readings)).toEqual(readings)
  })
})

describe('the part of a trail for a span of time', () => {
  // Soon means within 30,000 ms of the start. For a start of 50,000, a reading at 60,000 opens the
  // part itself; one at 110,000 is too late, so this entry is put first with its time moved to
  // 50,000.
  const first = at(1000, 0)
  it.each([
    ['begins with its own first reading when that came soon', 50_000, 90_000, 60_000, [60_000]],
    [
      'begins where one was before when that came late',
      50_000,
      200_000,
      110_000,
      [50_000, 110_000],
    ],
    ['is where one was before when nothing came after', 200_000, undefined, 110_000, [200_000]],
    ['is empty when the next reading came soon, but after its end', 50_000, 55_000, 60_000, []],
    [
      'is where one was before when it came late and after its end',
      50_000,
      60_000,
      110_000,
      [50_000],
    ],
  ])('%s', (_case, start, end, next, times) => {
    expect(timesOf(extractLocation([first, at(next, 900)], start, end))).toEqual(times)
  })
})

describe('the text for a place', () => {
  const place = createGeoJsonPoint(50, 8)
  it.each([
    [200, 'At location'],
    [600, '600 ft from location'],
    [3649, '0.7 mi from location'],
    [60_000, '11 mi from location'],
  ])('tells how far %d feet are', (feet, text) => {
    // Distances are cut to whole feet, and the extra half foot keeps rounding errors from losing
    // one. The later entry without a place must be passed over.
    expect(renderLocationText([at(1, feet + 0.5), { tim: 2 }], place)).toBe(text)
  })

  it('is the address, else the coordinates, where nobody is expected', () => {
    const entry = { tim: 1, lat: 40.7128, lon: -74.006 }
    expect(renderLocationText([{ ...entry, val: 'Quay Road 14' }])).toBe('Quay Road 14')
    expect(renderLocationText([entry])).toBe(`40° 42' 46.1" N, 74° 0' 21.6" W`)
    expect(renderLocationText([])).toBe('')
    // Zero counts as north and east.
    expect(convertDMS(0, 0)).toBe(`0° 0' 0.0" N, 0° 0' 0.0" E`)
  })
})
