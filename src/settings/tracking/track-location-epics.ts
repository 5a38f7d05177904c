/*
 * Runs the shared position watch as a loop of actions: registration starts it, each reading
 * becomes an `updatePosition`, and the epics stop it once the state counts no clients. A reading
 * is given an address where one can be found in time, and goes out without it otherwise. Some time
 * after the end the remembered position is cleared. The epics decide by the store's state, so they
 * rely on it having taken in an action before they see it.
 */
import {
  catchError,
  combineLatest,
  defer,
  filter,
  map,
  merge,
  type Observable,
  of,
  race,
  switchMap,
  takeUntil,
  tap,
  timer,
} from 'rxjs'
import { gpsSupported } from '~/core-utilities/device-services/device'
import { GpsStatus, type PositionReading } from '~/core-utilities/device-services/gps-status'
import { isGPSProximate } from '~/core-utilities/location/position-trail'
import { reverseGeoCode } from '~/core-utilities/location/reverse-geo-code'
import { buildLogger } from '~/core-utilities/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic, EpicStore } from '~/state/epics/epic'
import { loadStoredState } from '~/state/persistence'
import { getIsOnline } from '~/state/server/server-status'
import { firebaseAuthSuccess } from '~/state/session-actions'
import {
  deregisterTracking,
  registerTracking,
  resetTrackingCache,
  startTracking,
  stopTracking,
  type UpdatePositionPayload,
  updatePosition,
} from './actions'
import { geolocation, type PositionEvent } from './geolocation'
import { getTrackLocation } from './track-location'

/**
 * Waits up to 90 seconds for a reading, and with `maximumAge` 0 accepts none that the device has
 * cached.
 */
export const GPS_ACCURACY = { enableHighAccuracy: true, timeout: 90_000, maximumAge: 0 }

/** How long a place answers for the present one after the watch has ended. */
export const CACHE_DURATION = 300_000
/** A failed reading answers nobody but those who asked for it. */
const FAILURE_DURATION = 1000

const LONGEST_LOOKUP = 30_000
/** On the move the next reading comes before the address of the last one does. */
const LONGEST_SILENCE = 10_000

const toPoint = ({ coords: { latitude, longitude } }: PositionReading) => ({
  lat: latitude,
  lon: longitude,
})

/** One watch of the device's position, for as long as anybody is registered for it. */
export class TrackLocationEpics extends AbstractEpics {
  gpsSupported = gpsSupported
  geolocation = geolocation
  reverseGeoCode = reverseGeoCode
  cacheDuration = CACHE_DURATION

  /**
   * The last place whose address was looked up. It belongs to the instance, so it outlives a
   * single watch.
   */
  private lastFound: { lat: number; lon: number; address: string } | null = null

  constructor() {
    super({ logger: buildLogger('track-location') })
    // The epics are arrow functions and can be taken off the instance without losing `this`.
    const { onAppReload, onTrackLocation, onRegister, onDeregister, onWatchEnd } = this
    // Who asks once ends the watch by the answer: that has to be seen before its end is.
    for (const [name, epic] of Object.entries({
      onAppReload,
      onTrackLocation,
      onRegister,
      onWatchEnd,
      onDeregister,
    })) {
      const handleError = epicErrorHandler<ReduxAction>(this.logger, name)
      this.addEpic((...given) => epic(...given).pipe(catchError(handleError)))
    }
  }

  /**
   * Waits for both the sign-in and the restored state, as only the latter can tell whether clients
   * are left from the last run.
   */
  onAppReload: Epic = (action$, store) =>
    combineLatest([
      action$.pipe(ofType(firebaseAuthSuccess)),
      action$.pipe(ofType(loadStoredState)),
    ]).pipe(
      filter(() => this.gpsSupported() && getTrackLocation(store.getState()).size > 0),
      map(() => startTracking()),
    )

  /**
   * A new start replaces the running watch, since `switchMap` drops the former one.
   */
  onTrackLocation: Epic = (action$, store) =>
    action$.pipe(
      ofType(startTracking),
      switchMap(() => {
        const stop$ = action$.pipe(ofType(stopTracking))
        // The watch is subscribed first, so a stop ends it before `STOPPED` is reported and no
        // reading can follow that report.
        return merge(
          this.watch(store).pipe(takeUntil(stop$)),
          stop$.pipe(map(() => ({ gpsStatus: GpsStatus.STOPPED, timestamp: Date.now() }))),
        )
      }),
      map((update) => updatePosition(update)),
    )

  /**
   * Starts only from `STOPPED`; later clients share the watch that is already running.
   */
  onRegister: Epic = (action$, store) =>
    action$.pipe(
      ofType(registerTracking),
      filter(
        () =>
          this.gpsSupported() && getTrackLocation(store.getState()).gpsStatus === GpsStatus.STOPPED,
      ),
      map(() => startTracking()),
    )

  /**
   * Listens to updates too, because a client that asked once leaves with its answer and not by an
   * action of its own. When the state says `STOPPED` the filter holds, so the report of the stop
   * does not cause another.
   */
  onDeregister: Epic = (action$, store) =>
    action$.pipe(
      ofType(deregisterTracking, updatePosition),
      map(() => getTrackLocation(store.getState())),
      filter(({ gpsStatus, size }) => gpsStatus !== GpsStatus.STOPPED && size === 0),
      map(() => stopTracking()),
    )

  onWatchEnd: Epic = (action$, store) =>
    action$.pipe(
      ofType(updatePosition),
      switchMap(({ payload }) => {
        // An empty result still cancels the timer that was running, so a watch begun again within
        // that time keeps its cache.
        if (payload.gpsStatus !== GpsStatus.STOPPED) return []
        const { lastPositionPayload } = getTrackLocation(store.getState())
        // A last payload with a position is kept for 300,000 ms, five minutes; one without it goes
        // after a second.
        return timer(lastPositionPayload?.position ? this.cacheDuration : FAILURE_DURATION)
      }),
      map(() => resetTrackingCache()),
    )

  /**
   * Never fails: an error that ends the watch becomes a last update with the status `ERROR`.
   * `defer` gives each subscription its own count of the silence.
   */
  private watch(store: EpicStore): Observable<UpdatePositionPayload> {
    return defer(() => {
      let silentSince: number | null = null
      return this.geolocation.watchPosition(GPS_ACCURACY).pipe(
        switchMap((event) => {
          // Holds the time of the first event that is still unreported. With readings at 0 and 4
          // seconds, the second drops the lookup of the first and gets 6 seconds of patience
          // instead of 10, so quick readings cannot put off a report forever.
          silentSince ??= performance.now()
          return this.report(event, silentSince + LONGEST_SILENCE - performance.now(), store)
        }),
        tap(() => {
          // A report went out, so the next event starts a new count.
          silentSince = null
        }),
      )
    }).pipe(catchError((err) => of({ gpsStatus: GpsStatus.ERROR, timestamp: Date.now(), err })))
  }

  private report(
    event: PositionEvent,
    patience: number,
    store: EpicStore,
  ): Observable<UpdatePositionPayload> {
    if (event.isError)
      return of({ gpsStatus: GpsStatus.WATCHING_ERROR, timestamp: Date.now(), err: event.error })
    const { position } = event
    // The address is left out here, so this same update can serve whenever none is found.
    const update = {
      gpsStatus: GpsStatus.WATCHING,
      timestamp: Math.trunc(position.timestamp),
      position,
    }
    // Offline no address can be looked up, so the reading goes out at once.
    if (!getIsOnline(store.getState())) return of(update)
    // The first to answer wins and the other is dropped. A failed lookup answers with the bare
    // update, and patience that has run below zero counts as none.
    return race(
      this.findAddress(position).pipe(
        map((location) => ({ ...update, location })),
        catchError(() => of(update)),
      ),
      timer(Math.max(0, patience)).pipe(map(() => update)),
    )
  }

  /** Around the same spot the address stays the same. */
  private findAddress(position: PositionReading): Observable<string> {
    const point = toPoint(position)
    // Compares with the place of the last lookup and not with the last reading, so many small
    // steps do add up to a new one.
    if (this.lastFound && isGPSProximate(this.lastFound, point)) return of(this.lastFound.address)
    return this.reverseGeoCode(point.lat, point.lon, LONGEST_LOOKUP).pipe(
      tap((address) => {
        // Set only by a finished lookup; one that lost the race is unsubscribed and leaves the old
        // place standing.
        this.lastFound = { ...point, address }
      }),
    )
  }
}
