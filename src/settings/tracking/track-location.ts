/*
 * Holds who wants the position, the status of the GPS and the last answer. Registrations are
 * stored by key, and an answer removes those who asked once, so the size can reach 0 by
 * `updatePosition` as well as by `deregisterTracking`. The reducer only records this;
 * `stopTracking` has to follow before the status becomes STOPPED.
 */
import { GpsStatus } from '~/core-utilities/device-services/gps-status'
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { loadStoredState } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import {
  type ChangeTrackingPayload,
  deregisterTracking,
  registerTracking,
  resetTrackingCache,
  startTracking,
  stopTracking,
  TRACK_LOCATION_NAME,
  type UpdatePositionPayload,
  updatePosition,
} from './actions'

type Listeners = Record<string, ChangeTrackingPayload>

export interface TrackLocationState {
  gpsStatus: GpsStatus
  /** By their keys. */
  listeners: Listeners
  /**
   * The number of keys in `listeners`, set together with them by `withListeners`.
   */
  size: number
  /** The last answer, a failed one too. */
  lastPositionPayload: UpdatePositionPayload | null
}

/**
 * Adds this slice to the type of the settings; it has no effect at run time.
 */
declare module '~/state/server/server-status' {
  interface SettingsState {
    [TRACK_LOCATION_NAME]: TrackLocationState
  }
}

export const initialState: TrackLocationState = {
  gpsStatus: GpsStatus.STOPPED,
  listeners: {},
  size: 0,
  lastPositionPayload: null,
}

/** Also of a state from the device, which may lack any of its parts. */
export const getTrackLocationSafe = (state?: Partial<RootState> | null) =>
  state?.settings?.[TRACK_LOCATION_NAME]
export const getTrackLocation = (state: RootState) => state.settings[TRACK_LOCATION_NAME]
/**
 * Looks at own keys only, so a key such as 'toString' is not found by way of the prototype.
 */
export const isTracking = (state: RootState, key: string) =>
  Object.hasOwn(getTrackLocation(state).listeners, key)
export const getCachedPayload = (state: RootState) => getTrackLocation(state).lastPositionPayload

/**
 * Counts afresh instead of adding or subtracting one, so a key registered twice or withdrawn
 * without being there cannot put the size out of step.
 */
const withListeners = (state: TrackLocationState, listeners: Listeners): TrackLocationState => ({
  ...state,
  listeners,
  size: Object.keys(listeners).length,
})

const keep = (listeners: Listeners, isKept: (listener: ChangeTrackingPayload) => boolean) =>
  Object.fromEntries(Object.entries(listeners).filter(([, listener]) => isKept(listener)))

/**
 * The guards hold whatever the order of actions: a start does not cover up ERROR, a stop waits for
 * size 0, and the cache is cleared only while STOPPED. An update that says STOPPED changes
 * nothing, so the last answer outlasts the end of the watch.
 */
const reduce = reduceCases<TrackLocationState>([
  on(startTracking, (state) =>
    state.gpsStatus === GpsStatus.STOPPED ? { ...state, gpsStatus: GpsStatus.REQUESTING } : state,
  ),
  on(stopTracking, (state) =>
    state.size === 0 ? { ...state, gpsStatus: GpsStatus.STOPPED } : state,
  ),
  on(resetTrackingCache, (state) =>
    state.gpsStatus === GpsStatus.STOPPED && state.lastPositionPayload
      ? { ...state, lastPositionPayload: null }
      : state,
  ),
  on(registerTracking, (state, listener) =>
    withListeners(state, { ...state.listeners, [listener.key]: listener }),
  ),
  on(deregisterTracking, (state, { key }) =>
    withListeners(
      state,
      keep(state.listeners, (listener) => listener.key !== key),
    ),
  ),
  on(updatePosition, (state, payload) =>
    payload.gpsStatus === GpsStatus.STOPPED
      ? state
      : {
          ...withListeners(
            state,
            keep(state.listeners, ({ once }) => !once),
          ),
          gpsStatus: payload.gpsStatus,
          lastPositionPayload: payload,
        },
  ),
  on(loadStoredState, (state, stored) => {
    const loaded = getTrackLocationSafe(stored as Partial<RootState>)
    if (!loaded?.listeners) return state
    // A stored listener without the flag is dropped, just like one that has it set to false.
    const listeners = keep(loaded.listeners, ({ resumeOnLoad }) => resumeOnLoad === true)
    // The stored size and status describe the previous run. Two stored listeners of which one
    // resumes give size 1, and STOPPED lets `startTracking` take effect again.
    return {
      ...withListeners({ ...state, ...loaded }, listeners),
      gpsStatus: GpsStatus.STOPPED,
      lastPositionPayload: null,
    }
  }),
])

export const trackLocation = (state = initialState, action: ReduxAction) => reduce(state, action)
