/*
 * Turns the callbacks of the browser's geolocation into observables, one for a single reading and
 * one for a lasting watch. Both look the service up when called, so a device without it throws
 * there and not through the observable. Native readings are copied into plain objects before they
 * are passed on.
 */
import { Observable } from 'rxjs'
import type { PositionReading } from '~/core-utilities/device-services/gps-status'

/** A reading, or a failure that the watch outlives; it ends with any other, as its error. */
export type PositionEvent =
  | { isError: false; code: 'OK'; position: PositionReading; error: null }
  | { isError: true; code: 'PU' | 'TO' | 'PD' | 'UE'; position: null; error: PositionError }

type PositionError = Pick<
  GeolocationPositionError,
  'code' | 'message' | 'PERMISSION_DENIED' | 'POSITION_UNAVAILABLE' | 'TIMEOUT'
>

/**
 * The fields are named one by one because native coordinates have them as getters on the
 * prototype, which a spread would leave out.
 */
const copyReading = ({ timestamp, coords }: GeolocationPosition): PositionReading => {
  const { latitude, longitude, accuracy, altitude, altitudeAccuracy, heading, speed } = coords
  return {
    timestamp,
    coords: { latitude, longitude, accuracy, altitude, altitudeAccuracy, heading, speed },
  }
}

/**
 * Compares with the constants that the error itself carries; a code that matches none of them
 * becomes `UE`.
 */
export function getCode(error: PositionError) {
  switch (error.code) {
    case error.POSITION_UNAVAILABLE:
      return 'PU'
    case error.TIMEOUT:
      return 'TO'
    case error.PERMISSION_DENIED:
      return 'PD'
    default:
      return 'UE'
  }
}

/** The phone's own service takes the place of the page's late, so it is looked up at each call. */
function getService() {
  const { geolocation } = navigator
  if (!geolocation) throw new TypeError('geolocation not available')
  return geolocation
}

export const geolocation = {
  /** Asks once, at subscription. */
  currentPosition(options: PositionOptions): Observable<PositionReading> {
    const service = getService()
    return new Observable((subscriber) => {
      service.getCurrentPosition(
        (position) => {
          // The reading has to go out before completion, as a completed subscriber ignores values.
          subscriber.next(copyReading(position))
          subscriber.complete()
        },
        (error) => subscriber.error(error),
        options,
      )
    })
  },

  /** Watches from subscription to its end. */
  watchPosition(options: PositionOptions): Observable<PositionEvent> {
    const service = getService()
    return new Observable((subscriber) => {
      const id = service.watchPosition(
        (position) =>
          subscriber.next({
            isError: false,
            code: 'OK',
            position: copyReading(position),
            error: null,
          }),
        (error) => {
          const code = getCode(error)
          const event: PositionEvent = { isError: true, code, position: null, error }
          // A lost position or a timeout may be followed by a new reading, so the watch goes on.
          // `PD` and `UE` end it, and the event itself is the error that the subscriber gets.
          if (code === 'PU' || code === 'TO') subscriber.next(event)
          else subscriber.error(event)
        },
        options,
      )
      // Runs on unsubscription and also after an error, so the device's watch is released either
      // way.
      return () => service.clearWatch(id)
    })
  },
}
