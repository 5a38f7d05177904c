/*
 * Runs the tracking epics and two reducers in a test store, with a fake device in place of the
 * geolocation and the address lookup. A test dispatches registrations, pushes readings or failures
 * into the newest watch, then reads either the slice or the `updatePosition` actions that went
 * out. The clock is faked around each test, so cache times and waiting times pass only when a test
 * advances them.
 */
import { NEVER, of, Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ReduxAction } from '~/state/action'
import { buildTestStore } from '~/state/epics/test-store'
import { loadStoredState } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { pingServerError } from '~/state/server/ping-actions'
import { serverStatus } from '~/state/server/server-status'
import { firebaseAuthSuccess } from '~/state/session-actions'
import { deregisterTracking, registerTracking, updatePosition } from './actions'
import type { PositionEvent } from './geolocation'
import { trackLocation } from './track-location'
import { TrackLocationEpics } from './track-location-epics'

/**
 * Builds just the two slices needed here, hence the cast. At the start `state` is undefined, and
 * each slice reducer has to supply its own initial state.
 */
const reduce = (state: RootState | undefined, action: ReduxAction) =>
  ({
    settings: {
      serverStatus: serverStatus(state?.settings.serverStatus, action),
      trackLocation: trackLocation(state?.settings.trackLocation, action),
    },
  }) as RootState

/** A device whose position the test decides. */
const openDevice = () => {
  // One subject for each call of `watchPosition`. A subject that has failed emits nothing more, so
  // a watch opened later needs a fresh one.
  const watches: Subject<PositionEvent>[] = []
  const epics = Object.assign(new TrackLocationEpics(), {
    gpsSupported: () => true,
    geolocation: {
      watchPosition: () => {
        const watch$ = new Subject<PositionEvent>()
        watches.push(watch$)
        return watch$
      },
    },
    reverseGeoCode: vi.fn<TrackLocationEpics['reverseGeoCode']>(() => of('Quay Road 14')),
  })
  const store = buildTestStore(reduce, epics.epics)
  // Speaks to the newest watch; before the first registration there is none and the call does
  // nothing. The faked clock counts whole milliseconds, so the added 0.7 makes the timestamp a
  // fraction that the epics have to turn into an integer.
  const move = (latitude: number) =>
    watches.at(-1)?.next({
      isError: false,
      code: 'OK',
      error: null,
      position: {
        timestamp: Date.now() + 0.7,
        coords: { latitude, longitude: 8, accuracy: 5 },
      },
    })
  // 'TO' comes as an ordinary value and leaves the watch open. 'PD' comes as an error of the
  // stream, which ends it for its subscribers.
  const fail = (code: 'TO' | 'PD') => {
    const event = { isError: true, code, position: null, error: {} as never } as const
    if (code === 'TO') watches.at(-1)?.next(event)
    else watches.at(-1)?.error(event)
  }
  return {
    ...store,
    reverseGeoCode: epics.reverseGeoCode,
    move,
    fail,
    register: (key: string, once?: boolean) => store.dispatch(registerTracking({ key, once })),
    withdraw: (key: string) => store.dispatch(deregisterTracking({ key })),
    tracking: () => store.getState().settings.trackLocation,
    // Counts the watches that still have a subscriber, so a second watch opened beside the first
    // would show as 2.
    isWatching: () => watches.filter(({ observed }) => observed).length,
    updates: () =>
      store.actions
        .filter(({ type }) => type === updatePosition.TYPE)
        .map(({ payload }) => payload as ReturnType<typeof updatePosition>['payload']),
  }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

describe('the watch of the position', () => {
  it('is shared, and ends once with the last who asked for it', () => {
    const { isWatching, move, register, tracking, updates, withdraw } = openDevice()
    register('a')
    register('b')
    // The same key again replaces its entry, so the size stays 2 and a single withdrawal of 'b' is
    // enough.
    register('b')
    expect(tracking()).toMatchObject({ gpsStatus: 'REQUESTING', size: 2 })
    move(50)
    expect(updates()).toMatchObject([{ gpsStatus: 'WATCHING', location: 'Quay Road 14' }])
    expect(Number.isInteger(updates()[0]?.timestamp)).toBe(true)
    withdraw('a')
    expect(isWatching()).toBe(1)
    withdraw('b')
    expect(isWatching()).toBe(0)
    // The withdrawal of 'a' sends nothing, as 'b' is still listening; only the last one brings
    // STOPPED.
    expect(updates().map(({ gpsStatus }) => gpsStatus)).toEqual(['WATCHING', 'STOPPED'])
  })

  it('answers those who ask once, and then keeps the answer for five minutes, a failure for a second', () => {
    const { fail, move, register, tracking } = openDevice()
    register('photo', true)
    move(50)
    // The reading removes the listener that asked once, which brings the size to 0 and lets the
    // tracking stop. The cached payload still says WATCHING, because it keeps the status of its
    // own reading.
    expect(tracking()).toMatchObject({ gpsStatus: 'STOPPED', size: 0 })
    vi.advanceTimersByTime(299_000)
    expect(tracking().lastPositionPayload).toMatchObject({ gpsStatus: 'WATCHING' })
    // 299 seconds and this one make the full 300, so the cache is emptied here and not earlier.
    vi.advanceTimersByTime(1000)
    expect(tracking().lastPositionPayload).toBeNull()
    register('photo', true)
    // The second registration has opened a new watch, and this failure goes there. It counts as an
    // answer too, so it is cached, but for 1 second.
    fail('PD')
    expect(tracking().lastPositionPayload).toMatchObject({ gpsStatus: 'ERROR' })
    vi.advanceTimersByTime(1000)
    expect(tracking().lastPositionPayload).toBeNull()
  })

  it('outlives a lost satellite, but not a refused permission, until nobody asks any more', () => {
    const { fail, isWatching, register, tracking, withdraw } = openDevice()
    register('a')
    fail('TO')
    expect([isWatching(), tracking().gpsStatus]).toEqual([1, 'WATCHING_ERROR'])
    fail('PD')
    // After the refusal the status is ERROR, and `startTracking` changes nothing unless it is
    // STOPPED, so another listener opens no new watch.
    register('b')
    expect([isWatching(), tracking().gpsStatus]).toEqual([0, 'ERROR'])
    withdraw('a')
    withdraw('b')
    // With both gone the size was 0 and the status could return to STOPPED, from which a
    // registration starts afresh.
    register('a')
    expect(isWatching()).toBe(1)
  })

  it('goes on after a restart once the member is signed in, for those who want that', () => {
    const before = openDevice()
    before.register('timers')
    before.register('photo', true)
    const { dispatch, isWatching, tracking } = openDevice()
    const { settings } = before.getState()
    const photo = { key: 'photo', once: true, resumeOnLoad: false }
    // Replaces the entry of 'photo' by one that must not resume, so one of the two stored
    // listeners is left after loading.
    const listeners = { ...settings.trackLocation.listeners, photo }
    const trackLocation = { ...settings.trackLocation, listeners }
    dispatch(loadStoredState({ settings: { trackLocation } }))
    expect([isWatching(), tracking().size]).toEqual([0, 1])
    dispatch(firebaseAuthSuccess('u1'))
    // A repeated sign-in must not open a second watch beside the first.
    dispatch(firebaseAuthSuccess('u1'))
    expect(isWatching()).toBe(1)
  })
})

describe('the address', () => {
  it('of the newest reading counts, unless it keeps everybody waiting for ten seconds', () => {
    const { move, register, reverseGeoCode, updates } = openDevice()
    reverseGeoCode.mockReturnValue(NEVER)
    register('a')
    // 25 readings, one each second, while no lookup ever answers. The ten seconds run out twice
    // within that time, hence two updates. If each reading started the wait anew, there would be
    // none.
    for (let second = 0; second < 25; second += 1) {
      move(50 + second / 100)
      vi.advanceTimersByTime(1000)
    }
    expect(updates()).toHaveLength(2)
    expect(updates()[0]).not.toHaveProperty('location')
  })

  it('is looked up once around one spot, and not at all without a server', () => {
    const { dispatch, move, register, reverseGeoCode, updates } = openDevice()
    register('a')
    // The three readings lie within 0.0001 degrees, about 11 metres, so the first address serves
    // them all.
    for (const latitude of [50, 50.00005, 50.0001]) move(latitude)
    expect(reverseGeoCode).toHaveBeenCalledOnce()
    reverseGeoCode.mockReturnValue(throwError(() => 'No Results'))
    move(51)
    dispatch(pingServerError())
    // With the server marked as unreachable this reading goes out without a lookup; the two calls
    // are those for 50 and for 51, which failed.
    move(52)
    expect(reverseGeoCode).toHaveBeenCalledTimes(2)
    const locations = updates().map(({ location }) => location)
    expect(locations).toEqual([...Array(3).fill('Quay Road 14'), undefined, undefined])
  })
})
