/*
 * Drives the reducers and epics of the timers slice together in a test store, with a fake clock
 * and a mocked HTTP client. `openApp` builds one app per call, and its helpers dispatch what the
 * screens would, while ping actions switch the server on and off. Requests are read back through
 * `syncs`, and their answers are echoed at once or held open in a Subject. The clock moves only by
 * `wait` or `setSystemTime`, so the durations expected below can be worked out by hand.
 */
import { of, Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { GpsStatus } from '~/core-utilities/device-services/gps-status'
import { provideApiToken } from '~/core-utilities/rest-access'
import { learnServerTime } from '~/core-utilities/server-time'
import { type HttpRequestConfig, type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import { updatePosition } from '~/settings/tracking/actions'
import { trackLocation } from '~/settings/tracking/track-location'
import type { ReduxAction } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import { loadStoredState } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { pingServerError, pingServerSuccess } from '~/state/server/ping-actions'
import { serverStatus } from '~/state/server/server-status'
import type { ActiveTimer } from '~/timers/active-timer'
import { buildStartTimerPayload } from '~/timers/start-timer'
import { timersSlice } from '.'
import {
  pauseTimer,
  removeTimer,
  retryTimer,
  startTimer,
  stopTimer,
  updateTimerGps,
} from './actions'
import { reduxList } from './active-timers-list'
import { removeStopped } from './selectors'
import { unsentTimes } from './unsent-times'

const {
  epics,
  reducers: { timers },
} = timersSlice

// Vitest hoists this above the imports, so the slice gets the mocked client too.
vi.mock('~/platform/http-client')

const http = vi.mocked(sendHttpRequest)
const { actions } = reduxList
const DIG = { id: 't1', collection: 'tasks', name: 'Dig' }
const MINUTE = 60_000

/**
 * Only the slices these tests need are reduced; the cast stands in for the rest of the root state.
 */
const reduce = (state: Partial<RootState> = {}, action: ReduxAction) =>
  ({
    timers: timers(state.timers, action),
    settings: {
      serverStatus: serverStatus(state.settings?.serverStatus, action),
      trackLocation: trackLocation(state.settings?.trackLocation, action),
    },
  }) as RootState

/** A phone with its store, on the first of May at eight. */
const openApp = (stored: Partial<RootState> = {}) => {
  // Each entry holds the full arguments of one call. As the translation stub returns its key,
  // expected texts are keys.
  const toasts: unknown[] = []
  const app = buildTestStore(reduce, epics, {
    $translate: { text: (key: string) => key, instant: (key: string) => key },
    $popup: { confirm: async () => true },
    $toast: { showMessageSync: (...toast: unknown[]) => toasts.push(toast) },
  })
  const dispatch = (action: ReduxAction) => app.dispatch(action)
  dispatch(loadStoredState({ ...stored }))
  const getList = () => app.getState().timers.activeTimers
  const all = () => Object.values(getList().list)
  // Goes by insertion order. The cast hides that an empty list gives undefined, so `pause()` or
  // `stop()` without an argument needs a timer in the list.
  const last = () => all().at(-1) as ActiveTimer
  const wait = (minutes: number) => vi.advanceTimersByTime(minutes * MINUTE)
  return {
    ...app,
    all,
    dispatch,
    getList,
    last,
    toasts,
    wait,
    // Without a timer this is a press on the task itself; with one, a press on that copy, which
    // may be out of date.
    start: (timer?: ActiveTimer, task = DIG) =>
      dispatch(startTimer(buildStartTimerPayload(task, 'Chimney', timer) ?? undefined)),
    // The default is evaluated at each call, and only the ids are used, so an old copy still
    // points to the current timer.
    pause: ({ id, requestId } = last()) =>
      dispatch(pauseTimer({ id, requestId, endedAt: Date.now() })),
    stop: ({ id, requestId } = last()) =>
      dispatch(stopTimer({ id, requestId, endedAt: Date.now() })),
  }
}

/**
 * The bodies went through JSON, so a field that was undefined is absent here: a timer that was not
 * stopped reads as undefined, not false.
 */
const syncs = () =>
  http.mock.calls
    .map(([config]) => config as HttpRequestConfig)
    .filter(({ url }) => url?.endsWith('active-timers/_sync'))
    .map(({ body }) => JSON.parse(String(body)) as ActiveTimer)
const answerWith = (response: unknown) =>
  of({ status: 200, responseType: 'json', response } as HttpResponse)

beforeEach(() => {
  // Months count from zero in `Date.UTC`, so 4 is May.
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 1, 8) })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('navigator', { geolocation: {} })
  provideApiToken(() => 'token')
  // The reset also drops recorded calls and one-time answers, so nothing leaks from one test into
  // the next. The default server then echoes each timer.
  http.mockReset().mockImplementation((config) => {
    const timer = JSON.parse(String((config as HttpRequestConfig).body))
    // A timer with request id r and no id comes back as s-r; one that has an id keeps it.
    return answerWith({ ...timer, id: timer.id ?? `s-${timer.requestId}`, ETag: '1' })
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

describe('a timer', () => {
  // The sum: 1.5 minutes give 90_000, the pause of 10 adds nothing, and one more minute makes
  // 150_000 in two intervals.
  it('counts what was worked, whatever is pressed twice', () => {
    const { all, last, pause, start, stop, wait } = openApp()
    start()
    const { requestId } = last()
    expect(last()).toMatchObject({ target: { value: 'Dig' }, parentName: 'Chimney', totalTime: 0 })
    wait(1.5)
    start()
    pause()
    wait(10)
    pause()
    expect(last()).toMatchObject({ totalTime: 90_000, startedAt: null })
    start(last())
    // This copy claims to be paused while the stored timer runs; the store's own state decides, so
    // no third interval opens.
    start({ ...last(), startedAt: null })
    wait(1)
    stop()
    stop()
    // A copy that denies the stop must not reopen a stopped timer.
    start({ ...last(), isStopped: false })
    expect(all()).toHaveLength(1)
    expect(last()).toMatchObject({ requestId, totalTime: 150_000, isStopped: true })
    expect(last().intervals).toHaveLength(2)
  })

  it('is resumed, not made twice, by a screen that does not know it', () => {
    const { all, pause, start } = openApp()
    start()
    pause()
    // No timer is passed, so the paused one has to be found by its task.
    start()
    expect(all()).toHaveLength(1)
    expect(all()[0]?.intervals).toHaveLength(2)
  })

  it('goes on after a pause in which the clock was set back', () => {
    const { dispatch, last, pause, start, wait } = openApp()
    start()
    wait(60)
    pause()
    // The second interval now begins five seconds before the first one ended. That overlap must
    // not close the running interval, neither here nor when the server's answer is merged in.
    vi.setSystemTime(Date.now() - 5000)
    start(last())
    dispatch(pingServerSuccess())
    wait(30)
    expect(last().startedAt).toEqual(expect.any(Number))
    pause()
    // Zero digits allow a difference of less than half a minute, which leaves room for the five
    // seconds.
    expect(last().totalTime / MINUTE).toBeCloseTo(90, 0)
  })

  it('never ends before it began, when the clock is set back', () => {
    const { last, pause, start } = openApp()
    start()
    // The end lies an hour before the start; the time worked must come out as zero, not as minus
    // sixty minutes.
    vi.setSystemTime(Date.now() - 60 * MINUTE)
    pause()
    expect(last().totalTime).toBe(0)
  })
})

it('has its positions within its time, whatever the clock of the device says', () => {
  // The device runs three hours ahead of the server. Start and position must both be converted, or
  // the position would lie three hours after the start.
  learnServerTime(Date.now() - 180 * MINUTE)
  const { dispatch, last, start } = openApp()
  start()
  const position = { timestamp: Date.now(), coords: { latitude: 50, longitude: 8, accuracy: 5 } }
  const { timestamp } = position
  dispatch(updatePosition({ gpsStatus: GpsStatus.WATCHING, timestamp, position }))
  expect(last().startedAt).toBe(Date.now() - 180 * MINUTE)
  expect(last().loc).toMatchObject([{ tim: last().startedAt, lat: 50 }])
  // The learned difference lives outside the store and would carry over into later tests, so it is
  // set back to none.
  learnServerTime(Date.now())
})

describe('on the way to the server, a timer', () => {
  it('waits for a network, goes out once, and is still known by its request id', () => {
    const { dispatch, getList, last, pause, start, wait } = openApp()
    dispatch(pingServerError())
    start()
    wait(60)
    expect(http).not.toHaveBeenCalled()
    // This copy predates the answer and has no server id. The entry is rekeyed once the answer
    // comes, so the later pause can find it only by its request id.
    const held = last()
    dispatch(pingServerSuccess())
    expect(syncs()).toHaveLength(1)
    expect(Object.keys(getList().list)).toEqual([`s-${held.requestId}`])
    pause(held)
    expect(last().totalTime).toBe(60 * MINUTE)
  })

  it('keeps what was changed before the answer came', () => {
    const { dispatch, last, pause, start, wait } = openApp()
    const answer$ = new Subject<HttpResponse>()
    // Only the first request hangs on the Subject; later ones get the echoing default.
    http.mockReturnValueOnce(answer$)
    dispatch(pingServerSuccess())
    start()
    wait(5)
    pause()
    // The body was sent before the pause, so its interval has no end. The answer adds an id to
    // that open interval, and the merge must keep both the id and the local end.
    const [{ intervals = [], ...sent } = {} as ActiveTimer] = syncs()
    const answered = { ...sent, id: 's1', intervals: [{ ...intervals[0], id: 'log1' }] }
    answerWith(answered).subscribe(answer$)
    wait(1)
    expect(last()).toMatchObject({ id: 's1', totalTime: 5 * MINUTE, startedAt: null })
    // The pause was not part of the first request, so a second one has to carry it.
    expect(syncs().at(-1)?.intervals[0]).toMatchObject({ id: 'log1', end: expect.any(Number) })
  })

  it('lets the stop of an older one of its task go first', () => {
    const { dispatch, start, stop, wait } = openApp()
    dispatch(pingServerError())
    start()
    wait(60)
    stop()
    wait(60)
    start()
    // Holding the first answer shows that the new timer waits for it and not merely for its turn
    // to be sent.
    const answer$ = new Subject<HttpResponse>()
    http.mockReturnValueOnce(answer$)
    dispatch(pingServerSuccess())
    wait(1)
    expect(syncs().map(({ isStopped }) => isStopped)).toEqual([true])
    answerWith({ ...syncs()[0], id: 's1' }).subscribe(answer$)
    wait(1)
    expect(syncs().map(({ isStopped }) => isStopped)).toEqual([true, undefined])
  })

  it('stays with its unsent work when it was stopped on another device', () => {
    const { dispatch, getList, last, start } = openApp()
    dispatch(actions.loadSuccess({ list: { s1: timer({ id: 's1' }) } }))
    dispatch(pingServerError())
    start(last())
    // A null under an id tells that the server no longer lists that timer. As the local one has a
    // pending resume, `handleProcessingConflict` keeps it.
    const gone = { list: { s1: null }, hasMore: false, total: 0, isFiltered: false, currentPage: 0 }
    dispatch(actions.syncListSuccess(gone))
    expect(getList().list).toHaveProperty('s1')
  })

  it('is there once, also when the server tells of it before it answers', () => {
    const { all, dispatch, last, start } = openApp()
    start()
    const { requestId } = last()
    // The server's record comes under its own id while the local timer has none yet; the shared
    // request id is what joins them.
    dispatch(actions.loadSuccess({ list: { s1: timer({ id: 's1', requestId }) } }))
    expect(all()).toHaveLength(1)
  })

  it('is there once when the device brings back how it began, with all that was worked since', () => {
    const { all, dispatch, getList, getState, last, start, stop, wait } = openApp()
    start()
    // A snapshot from before the answer, so its timer has no server id. Loaded later, it must
    // neither add a second entry nor undo the 20 minutes and the stop.
    const { timers } = getState()
    dispatch(pingServerSuccess())
    const { id } = last()
    dispatch(pingServerError())
    wait(20)
    stop()
    dispatch(loadStoredState({ timers }))
    expect(all()).toMatchObject([{ id, totalTime: 20 * MINUTE, isStopped: true }])
    // Just one pending update, under the server id: none may remain under the earlier key.
    expect(Object.keys(getList().updates ?? {})).toEqual([id])
  })

  it('stays with the reason when the server refuses it, until its member tries again or removes it', async () => {
    const { all, dispatch, getState, last, start, stop, toasts, wait } = openApp()
    const refusal = 'failure.permission.message'
    const answer = http.getMockImplementation()
    http.mockImplementation(() => {
      throw { status: 403 }
    })
    vi.spyOn(reduxList.options.logger, 'error').mockImplementation(() => {})
    dispatch(pingServerSuccess())
    start()
    wait(35)
    // One toast after 35 minutes: a refusal is final until the member acts, so nothing is retried
    // in between.
    expect(toasts).toEqual([[refusal, 'Dig', 'error']])
    const position = { coords: { latitude: 50, longitude: 8, accuracy: 9 } }
    dispatch(updatePosition({ gpsStatus: GpsStatus.WATCHING, timestamp: 1, position } as never))
    wait(1)
    // The position still enters the trail, but it does not trigger another request.
    expect([syncs().length, last().loc.length]).toEqual([1, 1])
    stop()
    wait(1)
    // Stopped timers are normally filtered out, but a refused one stays visible. Its time is 35
    // minutes plus the one after the position.
    expect(removeStopped(all())).toMatchObject([{ refusal, totalTime: 36 * MINUTE }])
    const kept = openApp({ timers: getState().timers })
    expect(kept.all()).toMatchObject([{ refusal }])
    dispatch(removeTimer(last()))
    // The removal awaits the confirmation, so pending promises have to run before the list is
    // checked.
    await vi.advanceTimersByTimeAsync(0)
    expect(all()).toEqual([])

    http.mockImplementation(answer as never)
    kept.dispatch(pingServerSuccess())
    // The refused timer is stopped, so this makes a new one for the same task. Unlike a stop that
    // is merely waiting, a refused one does not hold it back.
    kept.start()
    kept.wait(1)
    expect(syncs().at(-1)?.isStopped).toBeUndefined()
    kept.dispatch(retryTimer(kept.all().find(({ isStopped }) => isStopped) ?? {}))
    kept.wait(1)
    expect(syncs().at(-1)).toMatchObject({ isStopped: true, totalTime: 36 * MINUTE })
    expect(kept.all().filter((timer) => timer.refusal)).toEqual([])
  })
})

it('only what was worked since the server heard of it counts as unsent', () => {
  const { dispatch, getState, pause, start, wait } = openApp()
  const findUnsent = () => unsentTimes({ state$: of() } as never).findIn?.(getState())
  // The server claims to know the work up to minute 30. Before its answer all 35 minutes are
  // unsent; the pause at minute 36 leaves 36 - 30 = 6.
  const lastUpdated = Date.now() + 30 * MINUTE
  http.mockImplementation((config) =>
    answerWith({ ...JSON.parse(String(config?.body)), id: 's1', lastUpdated }),
  )
  dispatch(pingServerError())
  start()
  wait(35)
  const unsent = { kind: 'time', status: 'waiting', target: { id: 't1', name: 'Dig' } }
  expect(findUnsent()).toMatchObject([{ ...unsent, minutes: 35 }])
  dispatch(pingServerSuccess())
  wait(1)
  expect(findUnsent()).toEqual([])
  dispatch(pingServerError())
  pause()
  expect(findUnsent()).toMatchObject([{ ...unsent, minutes: 6 }])
})

it('after a restart what was under way is sent again', () => {
  const before = openApp()
  // This request is never answered, so the state is saved with the timer in progress.
  http.mockReturnValue(new Subject())
  before.dispatch(pingServerSuccess())
  before.start()
  before.wait(1)
  expect(before.last().syncStatus).toBe(SyncStatus.IN_PROGRESS)
  // The request died with the first app. Left in progress, the timer would wait for an answer that
  // cannot come, so loading turns it back to pending.
  const { all, getList } = openApp({ timers: before.getState().timers })
  expect(all()).toMatchObject([{ syncStatus: SyncStatus.PENDING, startedAt: expect.any(Number) }])
  expect(Object.values(getList().updates ?? {})).toEqual([{ status: SyncStatus.PENDING }])
})

/**
 * A record as the server might send it: paused, with one finished minute that began ten minutes
 * ago. Given fields win over these.
 */
function timer(given: Partial<ActiveTimer>): ActiveTimer {
  const start = Date.now() - 10 * MINUTE
  return {
    target: { collection: 'tasks', id: 't1', value: 'Dig' },
    parentName: 'Chimney',
    intervals: [{ start, end: start + MINUTE, id: 'log1' }],
    startedAt: null,
    endedAt: start + MINUTE,
    totalTime: MINUTE,
    locCap: false,
    loc: [],
    ...given,
  }
}

describe('the position', () => {
  // A degree of latitude is roughly 111_000 metres, so 111 metres north add 0.001 degrees. The
  // null altitude must not show up in the trail.
  const reading = (metres: number) => ({
    gpsStatus: GpsStatus.WATCHING,
    timestamp: Date.now(),
    position: {
      timestamp: Date.now(),
      coords: { latitude: 50 + metres / 111_000, longitude: 8, accuracy: 9, altitude: null },
    },
  })

  it('is watched from the first timer that asks for it to the last', () => {
    const { dispatch, getState, last, pause, start } = openApp()
    const listeners = () => Object.keys(getState().settings.trackLocation.listeners)
    start()
    dispatch(updatePosition(reading(0)))
    const first = last()
    expect(first).toMatchObject({ gpsStatus: 'WATCHING', locCap: true })
    // The watch is already on, so `onStartTimer` hands over the cached position and the second
    // timer has an entry at once.
    start(undefined, { ...DIG, id: 't2' })
    expect(last().loc).toEqual([{ tim: Date.now(), lat: 50, lon: 8, acc: 9 }])
    // The first timer still takes positions, so the listener must stay until that one is paused
    // too.
    pause()
    expect(listeners()).toEqual(['activeTimers'])
    pause(first)
    expect(listeners()).toEqual([])
  })

  it('leaves a timer as it is while it tells nothing new', () => {
    const { dispatch, last, start, wait } = openApp()
    start()
    dispatch(updatePosition(reading(0)))
    const before = last()
    wait(1)
    // Two metres are within the accuracy of nine, so no entry is added and even the object stays
    // the same. The next update, meant for a timer that just started, does not touch this one
    // either.
    dispatch(updatePosition(reading(2)))
    dispatch(updateTimerGps(reading(900)))
    expect(last()).toBe(before)
    // A lost signal leaves an entry with only a time. With the first position and the one at 40
    // metres that makes three.
    dispatch(updatePosition({ gpsStatus: GpsStatus.WATCHING_ERROR, timestamp: Date.now() }))
    wait(1)
    dispatch(updatePosition(reading(40)))
    expect(last().loc).toHaveLength(3)
  })

  it('is a matter of this device, whatever the server says', () => {
    const { dispatch, last } = openApp()
    // This timer runs and is watched on another device; its mark must not make this device add
    // positions.
    const elsewhere = timer({ id: 's1', gpsStatus: GpsStatus.WATCHING, startedAt: 1 })
    dispatch(actions.loadSuccess({ list: reduxList.options.parseList([elsewhere]) }))
    dispatch(updatePosition(reading(0)))
    expect(last().loc).toEqual([])
  })

  it('is no longer watched when a timer is paused on another device', () => {
    const { dispatch, getState, last, start, wait } = openApp()
    dispatch(pingServerSuccess())
    start()
    wait(1)
    const { id = '', intervals } = last()
    // The interval was closed elsewhere, so the merge sets the GPS status to stopped, and
    // `onStopTimer` then releases the watch.
    const paused = timer({ id, intervals: [{ start: intervals[0]?.start ?? 0, end: Date.now() }] })
    const change = { list: { [id]: paused }, hasMore: false, total: 1, isFiltered: false }
    dispatch(actions.syncListSuccess({ ...change, currentPage: 0 }))
    expect(last()).toMatchObject({ startedAt: null, gpsStatus: 'STOPPED' })
    expect(getState().settings.trackLocation.size).toBe(0)
  })
})
