/*
 * Turns position updates into trail entries and decides which timers take them. An update becomes
 * at most one entry, which `getLoc` works into the trail; if neither trail nor status changes, the
 * timer object itself is returned, so nothing that compares by identity sees a change.
 */
import { GpsStatus } from '~/core-utilities/device-services/gps-status'
import { type GPSEntry, getLoc, isLocCaptured } from '~/core-utilities/location/position-trail'
import { toServerTime } from '~/core-utilities/server-time'
import type { UpdatePositionPayload } from '~/settings/tracking/actions'
import type { ActiveTimer } from '~/timers/active-timer'
import type { ActiveTimersState } from './selectors'

// How positions get into the trail of a timer.

const CAPTURING: readonly unknown[] = [
  GpsStatus.REQUESTING,
  GpsStatus.WATCHING,
  // One lost satellite does not end the trail of the day.
  GpsStatus.WATCHING_ERROR,
]

export const isGpsItem = ({ gpsStatus }: Pick<ActiveTimer, 'gpsStatus'>) =>
  CAPTURING.includes(gpsStatus)

export const hasGpsItems = ({ list }: Pick<ActiveTimersState, 'list'>) =>
  Object.values(list).some(isGpsItem)

const DETAILS = [
  ['alt', 'altitude'],
  ['altAcc', 'altitudeAccuracy'],
  ['head', 'heading'],
  ['speed', 'speed'],
] as const

export function getLocFromUpdate({
  gpsStatus,
  timestamp,
  position,
  location,
}: UpdatePositionPayload): GPSEntry | undefined {
  const tim = toServerTime(timestamp)
  // An entry with only a time marks a gap in the trail.
  if (gpsStatus === GpsStatus.STOPPED || gpsStatus === GpsStatus.WATCHING_ERROR) return { tim }
  // While the position is still being requested there is nothing to record.
  if (gpsStatus !== GpsStatus.WATCHING) return undefined
  const { coords } = position ?? {}
  // Devices report missing details as null. Testing for a number drops those but keeps a real 0,
  // such as a heading due north.
  const details = DETAILS.map(([name, from]) => [name, coords?.[from]] as const)
  return {
    tim,
    ...(coords && { lat: coords.latitude, lon: coords.longitude, acc: coords.accuracy }),
    ...Object.fromEntries(details.filter(([, value]) => typeof value === 'number')),
    ...(location && { val: location }),
  }
}

/**
 * Compares entries by identity, so a copied entry counts as a change.
 */
const isSameTrail = (a: readonly GPSEntry[], b: readonly GPSEntry[]) =>
  a.length === b.length && a.every((entry, index) => entry === b[index])

/** The very same timer when the position tells nothing new. */
export function addPosition(timer: ActiveTimer, update: UpdatePositionPayload): ActiveTimer {
  const { gpsStatus } = update
  const loc = getLoc(timer.loc, getLocFromUpdate(update))
  if (gpsStatus === timer.gpsStatus && isSameTrail(loc, timer.loc)) return timer
  return { ...timer, loc, gpsStatus, locCap: isLocCaptured(loc, timer.locCap) }
}
