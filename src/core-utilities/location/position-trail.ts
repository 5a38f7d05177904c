import { compareTime } from '~/core-utilities/times'
import type { LatLong } from './coordinates'

/** One point of a trail; without a place it marks a moment when none was known. */
export interface GPSEntry extends Partial<LatLong> {
  /** In ms since the epoch. */
  tim: number
  /** In metres, like the altitudes. */
  acc?: number
  alt?: number
  altAcc?: number
  head?: number
  speed?: number
  /** The address. */
  val?: string
}

const EARTH_RADIUS = 20_908_800
/** Two positions in a row that are nearer than this count as one place. */
const PROXIMITY = 50
const EXTRACT_OFFSET = 30_000

const toRadians = (degrees: number) => (degrees * Math.PI) / 180

/** In whole feet, along the surface of the earth. */
export function getDistance(a: LatLong, b: LatLong) {
  const [height, width] = [toRadians(b.lat - a.lat) / 2, toRadians(b.lon - a.lon) / 2]
  const root =
    Math.sin(height) ** 2 +
    Math.cos(toRadians(a.lat)) * Math.cos(toRadians(b.lat)) * Math.sin(width) ** 2
  return Math.trunc(2 * EARTH_RADIUS * Math.asin(Math.sqrt(Math.min(1, root))))
}

export const hasLoc = <Entry extends Partial<LatLong>>(
  entry?: Entry | null,
): entry is Entry & LatLong => typeof entry?.lat === 'number' && typeof entry.lon === 'number'

export function isGPSProximate(a: Partial<LatLong>, b: Partial<LatLong>) {
  if (hasLoc(a) && hasLoc(b)) return getDistance(a, b) < PROXIMITY
  return hasLoc(a) === hasLoc(b)
}

export const locationComparator = (a: GPSEntry, b: GPSEntry) => compareTime(a?.tim, b?.tim)

/** A trail in the order of its times, without the entries that stay where the one before them was. */
export function cleanupLocations(loc: readonly GPSEntry[]): GPSEntry[] {
  let before: GPSEntry | undefined
  return [...loc].sort(locationComparator).filter((entry) => {
    if (before && locationComparator(before, entry) === 0) return false
    const isTaken = !before || !isGPSProximate(before, entry)
    before = entry
    return isTaken
  })
}

/** Joins two trails of one timer. Of two entries of the same time that of the first trail stays. */
export function mergeLoc(a: readonly GPSEntry[] = [], b: readonly GPSEntry[] = []) {
  const joined = [...a, ...b]
  return a.length && b.length ? cleanupLocations(joined) : joined
}

export function getLoc(oldLoc: GPSEntry[], item?: GPSEntry): GPSEntry[] {
  if (!item) return oldLoc
  return oldLoc.length ? cleanupLocations([...oldLoc, item]) : [item]
}

export const isLocCaptured = (loc: readonly GPSEntry[] | undefined, existingLocCaptured: boolean) =>
  existingLocCaptured || Boolean(loc?.some(hasLoc))

export const getLastLocation = (loc: readonly GPSEntry[]) =>
  loc.findLast(({ lat }) => typeof lat === 'number')

/** The place of the first entry that a test on its time lets through; the trail's length without one. */
function findFirst(loc: readonly GPSEntry[], passes: (tim: number) => boolean) {
  let [low, high] = [0, loc.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if (passes(loc[middle]?.tim ?? 0)) high = middle
    else low = middle + 1
  }
  return low
}

/**
 * The part of a trail, in the order of its times, that belongs to a span of time. It begins with the span's own first entry when
 * that came soon, else with the last place that was known before.
 */
export function extractLocation(
  loc: readonly GPSEntry[] | undefined,
  start: number,
  end?: number,
  offset = EXTRACT_OFFSET,
): GPSEntry[] {
  if (!loc?.length) return []
  const next = findFirst(loc, (tim) => tim >= start)
  const isSoon = next === 0 || Number(loc[next]?.tim) <= start + offset
  const first = isSoon ? next : next - 1
  const after = typeof end === 'number' ? findFirst(loc, (tim) => tim > end) : loc.length
  const [entry, ...others] = loc.slice(first, after)
  if (!entry) return []
  return [entry.tim < start ? { ...entry, tim: start } : entry, ...others]
}
