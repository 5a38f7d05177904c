import { filter, firstValueFrom, map, timeout } from 'rxjs'
import type { Services } from '~/platform/services'
import type { PositionReading } from './gps-status'

const LONGEST_WAIT = 35_000

/** The last answer of the position tracking; a failed one has `err` and no `position`. */
export interface PositionPayload {
  gpsStatus: string
  timestamp: number
  position?: PositionReading
  location?: string
  err?: unknown
}

interface Registration {
  key: string
  resumeOnLoad: boolean
  once: boolean
}

type State = ReturnType<Services['$ngRedux']['getState']>
type Action = Parameters<Services['$ngRedux']['dispatch']>[0]

declare module '~/platform/services' {
  interface Services {
    /** Registered by whoever owns the shared watch of the device's position. */
    positionTracking: {
      getTrackLocation(state: State): { lastPositionPayload: PositionPayload | null }
      registerTracking(registration: Registration): Action
      deregisterTracking(registration: Registration): Action
    }
  }
}

const REGISTRATION: Registration = { key: 'getCurrentPosition', resumeOnLoad: false, once: true }

/** Gives the last known position at once, else the next one; all callers share one request. */
export function buildGetCurrentPosition(
  $ngRedux: Services['$ngRedux'],
  $injector: Services['$injector'],
) {
  let request: Promise<PositionPayload> | null = null

  const start = (tracking: Services['positionTracking']) => {
    const position = firstValueFrom(
      $ngRedux.state$.pipe(
        map((state) => tracking.getTrackLocation(state).lastPositionPayload),
        filter((payload) => payload !== null),
        timeout({ first: LONGEST_WAIT }),
      ),
    )
    const registration = setTimeout(() =>
      $ngRedux.dispatch(tracking.registerTracking(REGISTRATION)),
    )
    const end = () => {
      clearTimeout(registration)
      request = null
      $ngRedux.dispatch(tracking.deregisterTracking(REGISTRATION))
    }
    position.then(end, end)
    return position
  }

  return (): Promise<PositionPayload> => {
    const tracking = $injector.get('positionTracking')
    const known = tracking.getTrackLocation($ngRedux.getState()).lastPositionPayload
    if (known) return Promise.resolve(known)
    request ??= start(tracking)
    return request
  }
}
