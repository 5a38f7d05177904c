/*
 * Defines the actions by which clients join and leave the position watch and by which its readings
 * are reported. They share one prefix, and their creators carry the type that the epics filter on.
 */
import type { GpsStatus, PositionReading } from '~/core-utilities/device-services/gps-status'
import { makeActionCreator } from '~/state/action'

export const TRACK_LOCATION_NAME = 'trackLocation'
export const TRACK_LOCATION_PREFIX = `@@${TRACK_LOCATION_NAME}`

/** One client of the shared watch. */
export interface ChangeTrackingPayload {
  /**
   * Names the client; leaving takes the same key as joining.
   */
  key: string
  /** It goes on when the app starts again. */
  resumeOnLoad: boolean
  /** It ends with the first answer. */
  once: boolean
}

export interface UpdatePositionPayload {
  gpsStatus: GpsStatus
  timestamp: number
  position?: PositionReading
  /** The address. */
  location?: string
  err?: unknown
}

const create = <Payload = object>(name: string) =>
  makeActionCreator<Payload>(TRACK_LOCATION_PREFIX, name)

export const startTracking = create('START_TRACKING')
export const stopTracking = create('STOP_TRACKING')
export const resetTrackingCache = create('RESET_TRACKING_CACHE')
export const deregisterTracking = create<Pick<ChangeTrackingPayload, 'key'>>('DEREGISTER_TRACKING')
export const updatePosition = create<UpdatePositionPayload>('UPDATE_POSITION')

const register = create<ChangeTrackingPayload>('REGISTER_TRACKING')

/**
 * Fills in the defaults: `{ key: 'map' }` becomes `{ key: 'map', resumeOnLoad: true, once: false
 * }`. `TYPE` is copied onto the wrapper so that it can be used for filtering like the plain
 * creators.
 */
export const registerTracking = Object.assign(
  ({
    resumeOnLoad = true,
    once = false,
    ...given
  }: Pick<ChangeTrackingPayload, 'key'> & Partial<ChangeTrackingPayload>) =>
    register({ ...given, resumeOnLoad, once }),
  { TYPE: register.TYPE },
)
