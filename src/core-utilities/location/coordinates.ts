/** A place as records keep it: a position, an address, or both. */
export interface GeoPoint {
  type: 'Feature'
  geometry?: {
    type: 'Point'
    /** The longitude comes first. */
    coordinates: readonly number[] | null
  }
  properties?: {
    address?: string
    /** The coordinates are what the maps service found for the address. */
    coordsMatch?: boolean
  }
}

export interface LatLong {
  lat: number
  lon: number
}

export function getLatLong(geo?: GeoPoint | null): LatLong | null {
  const coordinates: unknown = geo?.geometry?.coordinates
  const [lon, lat] = Array.isArray(coordinates) ? coordinates : []
  return typeof lat === 'number' && typeof lon === 'number' ? { lat, lon } : null
}

const isWithin = (value: unknown, limit: number) =>
  typeof value === 'number' && Math.abs(value) <= limit

/** Whether a pair of latitude and longitude is a place on earth. */
export const validateCoordinates = (pair: unknown): pair is [number, number] =>
  Array.isArray(pair) && isWithin(pair[0], 90) && isWithin(pair[1], 180)

export const latLongToGeoJsonCoordinates = (place?: LatLong | null) =>
  place ? [place.lon, place.lat] : null

export const createGeoJsonPoint = (
  lat: number | null = null,
  lon: number | null = null,
): GeoPoint & Required<Pick<GeoPoint, 'geometry' | 'properties'>> => ({
  type: 'Feature',
  geometry: {
    type: 'Point',
    coordinates: validateCoordinates([lat, lon]) ? [lon as number, lat as number] : null,
  },
  properties: { address: '' },
})

export function toDegreesMinutesAndSeconds(coordinate: number) {
  const absolute = Math.abs(coordinate)
  const degrees = Math.floor(absolute)
  const minutes = (absolute - degrees) * 60
  const seconds = (minutes - Math.floor(minutes)) * 60
  return `${degrees}° ${Math.floor(minutes)}' ${seconds.toFixed(1)}"`
}

export const convertDMS = (lat: number, lng: number) =>
  `${toDegreesMinutesAndSeconds(lat)} ${lat >= 0 ? 'N' : 'S'}, ${toDegreesMinutesAndSeconds(lng)} ${lng >= 0 ? 'E' : 'W'}`
