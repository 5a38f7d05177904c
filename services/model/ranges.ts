import { type GeoPoint, validateCoordinates } from '../../src/core-utilities/location/coordinates'
import { isRecord } from './input'

// What each kind of value can be. What lies outside was never entered: it would only break the pages
// and exports of those who meet it.

/** In ms from the epoch: as far as dates reach, with room to add to them. */
const FARTHEST = 8e15
export const LARGEST = 1e9
export const LONGEST_LINE = 1000
const LONGEST_EMAIL = 254

/** A moment, or a span between two. Phones have wrong clocks, so any date will do. */
export const isTime = (value: unknown): value is number =>
  typeof value === 'number' && Math.abs(value) <= FARTHEST

/** Not for moments, which are larger. */
export const isAmount = (value: unknown): value is number =>
  typeof value === 'number' && Math.abs(value) <= LARGEST

/** A name, an address, or what else fits into one line. */
export const isLine = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= LONGEST_LINE

const EMAIL = /^[^\s@]+@[^\s@.]+(\.[^\s@.]+)+$/

export const isEmail = (value: string) => value.length <= LONGEST_EMAIL && EMAIL.test(value)

/** A position, an address, or both. */
export function isPlace(value: unknown): value is GeoPoint {
  if (!isRecord(value)) return false
  const { geometry, properties } = value
  const { coordinates } = isRecord(geometry) ? geometry : {}
  const { address } = isRecord(properties) ? properties : {}
  const [longitude, latitude] = Array.isArray(coordinates) ? coordinates : []
  return (
    (!coordinates || validateCoordinates([latitude, longitude])) && (!address || isLine(address))
  )
}
