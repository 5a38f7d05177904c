import { convertDMS, type GeoPoint, getLatLong, type LatLong } from './coordinates'
import { type GPSEntry, getDistance, getLastLocation, hasLoc } from './position-trail'

/** A record's place, or its longitude and latitude alone. */
export type ExpectedPlace = GeoPoint | readonly number[]

/** All in feet. */
export const geoThreshold = 250
const LONGEST_IN_FEET = 1000
const LONGEST_IN_TENTHS = 52_800
const MILE = 5280

const isPair = (geo: ExpectedPlace): geo is readonly number[] => Array.isArray(geo)

export function getCoords(geo?: ExpectedPlace | null): LatLong | undefined {
  if (!geo || !isPair(geo)) return getLatLong(geo) ?? undefined
  const [lon, lat] = geo
  return lat === undefined || lon === undefined ? undefined : { lat, lon }
}

/** How far it is from one point to the other; no distance at all while that is within the same site. */
export function getLocationDelta(lat1: number, lon1: number, lat2: number, lon2: number) {
  const distance = getDistance({ lat: lat1, lon: lon1 }, { lat: lat2, lon: lon2 })
  return distance < geoThreshold ? 0 : distance
}

function describeDelta(delta: number) {
  if (delta === 0) return 'At location'
  if (delta < LONGEST_IN_FEET) return `${delta} ft from location`
  return `${(delta / MILE).toFixed(delta < LONGEST_IN_TENTHS ? 1 : 0)} mi from location`
}

/** Where the work was done last: how far from where it should be, else by address or coordinates. */
export function renderLocationText(loc: readonly GPSEntry[], geo?: ExpectedPlace | null) {
  const last = getLastLocation(loc)
  const expected = getCoords(geo)
  if (last?.lat && last.lon && expected?.lat && expected.lon)
    return describeDelta(getLocationDelta(last.lat, last.lon, expected.lat, expected.lon))
  return last?.val || (hasLoc(last) ? convertDMS(last.lat, last.lon) : '')
}
