import { expect, it } from 'vitest'
import { readCoordinates, toLatLong } from './typed-coordinates'

const SANTIAGO = [-33.8688, -70.6693]
const WRONG = [Number.NaN]

const read = (text: string) => {
  const [one, other] = readCoordinates(text)
  const degrees = one && other ? toLatLong(one, other) : one ? [one.degrees] : []
  return degrees.map((value) => Number(value.toFixed(4)))
}

it.each([
  // One coordinate, as a whole
  ['-33.8688', [-33.8688]],
  ['-33,8688', [-33.8688]],
  ['33,8688 S', [-33.8688]],
  ['-33.8688 N', [-33.8688]],
  ['33 52 7.68 S', [-33.8688]],
  ['33° 52\' 7,68" S', [-33.8688]],
  ['.5', [0.5]],
  ['33,70', [33.7]],
  ['33.8688 South', [-33.8688]],
  // A pair, with and without a comma, a blank and letters
  ['-33.8688, -70.6693', SANTIAGO],
  ['-33.8688,-70.6693', SANTIAGO],
  ['-33.8688 -70.6693', SANTIAGO],
  ['-33.8688\t-70.6693', SANTIAGO],
  ['\u221233,8688; \u221270,6693', SANTIAGO],
  ['-33,8688 -70,6693', SANTIAGO],
  ['-33,8688,-70,6693', SANTIAGO],
  ['33.8688 S 70.6693 W', SANTIAGO],
  ['70,6693 W 33,8688 S', SANTIAGO],
  ['S33.8688 W70.6693', SANTIAGO],
  [`33°52'07.7"S 70°40'09.5"W`, SANTIAGO],
  [`33°52'07,7"S,70°40'09,5"W`, SANTIAGO],
  ['33 52.128 S 70 40.158 W', SANTIAGO],
  ['33 30', [33, 30]],
  ['33.8688 South, west 70.6693', SANTIAGO],
  // What follows a number and tells nothing
  ['12.5abc', [12.5]],
  ['-33.8688 (Mast)', [-33.8688]],
  ['-33.8688, -', [-33.8688]],
  [' ', []],
  // No number yet, or none at all
  ['-', WRONG],
  ['Mast', WRONG],
  // What could be another place
  ['33.8688 Mast S', WRONG],
  ['33,8688 O', WRONG],
  ['33,8688 südl. Breite', WRONG],
  ['33,8688 Sur', WRONG],
  ['33 deg 52 min', WRONG],
  ["33° 75' N", WRONG],
  ['-33.8688 -70.6693 520', WRONG],
  ['33,70,15', WRONG],
  ['Lat 33.8688', WRONG],
  ['33 S 70 N', [Number.NaN, Number.NaN]],
])('reads %j as %j', (text, degrees) => expect(read(text)).toEqual(degrees))
