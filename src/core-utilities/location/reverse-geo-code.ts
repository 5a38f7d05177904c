/*
 * Looks up the address of a point with the maps geocoder, which is loaded on first use and then
 * shared. Answers are kept by coordinates, so a repeated point needs no new request. Callers get
 * an Observable that fails with a plain string: `NO_RESULTS` or the geocoder's status.
 */
import { from, type Observable, throwError, timeout } from 'rxjs'
import { GOOGLE_MAPS_KEY, MAPS_SCRIPT_URL } from '~/core-utilities/constants'
import { type Geocoder, type GeocoderResult, loadMaps } from '~/platform/maps'

export const NO_RESULTS = 'No Results'

const LONGEST_WAIT = 90_000
const CACHE_SIZE = 200

interface Answer {
  results: GeocoderResult[] | null
  status: string
}

/** By their coordinates, the latest last. */
const geoCache = new Map<string, Answer>()
let geocoder: Geocoder | undefined

const loadGeocoder = async () => {
  const { Geocoder } = await loadMaps(MAPS_SCRIPT_URL, GOOGLE_MAPS_KEY)
  return new Geocoder()
}

async function ask(lat: number, lng: number): Promise<Answer> {
  geocoder ??= await loadGeocoder()
  const service = geocoder
  return new Promise((resolve) => {
    // Resolves whatever the status is; `findAddress` turns a bad one into a failure.
    service.geocode({ location: { lat, lng } }, (results, status) => resolve({ results, status }))
  })
}

function remember(key: string, answer: Answer) {
  // A `Map` keeps the order of insertion and `set` alone leaves a known key in place. Deleting
  // first moves it to the end, so the first key is the one unused for longest.
  geoCache.delete(key)
  geoCache.set(key, answer)
  const [oldest] = geoCache.keys()
  if (geoCache.size > CACHE_SIZE && oldest !== undefined) geoCache.delete(oldest)
}

async function findAddress(lat: number, lon: number) {
  const key = `${lat}, ${lon}`
  const answer = geoCache.get(key) ?? (await ask(lat, lon))
  remember(key, answer)
  const address = answer.status === 'OK' && answer.results?.[0]?.formatted_address
  if (address) return address
  throw ['OK', 'ZERO_RESULTS'].includes(answer.status) ? NO_RESULTS : answer.status
}

/** The address of a point. The look-up runs to its end, also when nobody waits for it any more. */
export function reverseGeoCode(
  lat: number,
  lon: number,
  longestWait = LONGEST_WAIT,
): Observable<string> {
  const address = findAddress(lat, lon)
  // Without this, a failed look-up that nobody has subscribed to would be an unhandled rejection.
  address.catch(() => {})
  return from(address).pipe(
    timeout({ first: longestWait, with: () => throwError(() => NO_RESULTS) }),
  )
}
