/*
 * Runs the real ping epics and the real status reducer against a mocked HTTP client, fake timers
 * and a faked browser network state. What the epics emit goes through `dispatch`, which reduces
 * it, notes it in `seen` and feeds it back into `action$`, so one epic's `pingServer` reaches the
 * next as it would in a store. Actions that a test puts straight into `action$` skip the reducer,
 * and `seen` holds only what the epics sent.
 */
import { merge, NEVER, of, Subject, type Subscription, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { apiAnswer$, apiSilence$, outage$ } from '~/core-utilities/api-answers'
import { type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import type { ReduxAction } from '~/state/action'
import { ViewMode } from '~/state/enums'
import type { EpicDependencies, EpicStore } from '~/state/epics/epic'
import { firebaseAuthSuccess, requestLogout } from '~/state/session-actions'
import { pingServer, pingServerError, pingServerSuccess } from './ping-actions'
import { epics } from './ping-server-epics'
import { serverStatus } from './server-status'

vi.mock('~/platform/http-client')

const respond = (status: number) => of({ status } as HttpResponse)
/**
 * Both halves are needed: `navigator.onLine` is read only when the shared stream of `getOnline$`
 * is first subscribed to, and later changes reach it by the events alone. That stream outlives a
 * test, so `beforeEach` has to send an `online` as well.
 */
const goOnline = (isOnline: boolean) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)
  window.dispatchEvent(new Event(isOnline ? 'online' : 'offline'))
}

describe('the server ping', () => {
  const seen: string[] = []
  let running: Subscription
  let action$ = new Subject<ReduxAction>()
  let status = serverStatus(undefined, { type: 'start', payload: {} })
  const store = { getState: () => ({ settings: { serverStatus: status } }) } as EpicStore
  const dispatch = (action: ReduxAction) => {
    // The status changes before the action goes on, so an epic that reads the store on an action
    // sees the state after it.
    status = serverStatus(status, action)
    seen.push(action.type.replace('@@serverStatus/', ''))
    action$.next(action)
  }

  beforeEach(() => {
    vi.useFakeTimers()
    goOnline(true)
    seen.length = 0
    status = serverStatus(undefined, { type: 'start', payload: {} })
    action$ = new Subject()
    vi.mocked(sendHttpRequest).mockReset().mockReturnValue(respond(200))
    running = merge(...epics.map((epic) => epic(action$, store, {} as EpicDependencies))).subscribe(
      dispatch,
    )
  })
  afterEach(() => {
    running.unsubscribe()
    vi.useRealTimers()
  })

  it('goes out at sign-in without a token, then every five minutes until logout', () => {
    action$.next(firebaseAuthSuccess('u1'))
    expect(seen).toEqual(['PING_SERVER', 'PING_SERVER_SUCCESS'])
    expect(vi.mocked(sendHttpRequest).mock.lastCall?.[0]).toMatchObject({
      method: 'GET',
      url: expect.stringMatching(/\/api\/server-status$/),
      timeout: 25_000,
    })
    expect(vi.mocked(sendHttpRequest).mock.lastCall?.[0]).not.toHaveProperty('headers')
    // One `PING_INTERVAL` adds one pair of actions; the 900_000 ms after the logout would have
    // added three.
    vi.advanceTimersByTime(300_000)
    expect(seen).toHaveLength(4)
    action$.next(requestLogout())
    vi.advanceTimersByTime(900_000)
    expect(seen).toHaveLength(4)
  })

  it('finds an outage soon when other calls get no answer, by one ping for all of them', () => {
    const ping = vi.mocked(sendHttpRequest)
    const lost = vi.fn()
    running.add(outage$.subscribe(lost))
    // Nobody is signed in, so this sign is only remembered. The sign-in then sends the scheduled
    // ping with 25_000 first and the one of `lifeSign$` with 10_000 after it, which is why the
    // last call has the short timeout.
    apiSilence$.next()
    expect(ping).not.toHaveBeenCalled()
    action$.next(firebaseAuthSuccess('u1'))
    expect(ping.mock.lastCall?.[0].timeout).toBe(10_000)
    apiSilence$.next()
    expect(seen).toEqual(['PING_SERVER', 'PING_SERVER_SUCCESS'])
    const answer$ = new Subject<HttpResponse>()
    ping.mockClear().mockReturnValue(answer$)
    for (let calls = 0; calls < 3; calls += 1) apiSilence$.next()
    expect(ping).toHaveBeenCalledOnce()
    expect(ping.mock.lastCall?.[0].timeout).toBe(10_000)
    answer$.error({ status: 0, name: 'AjaxTimeoutError' })
    expect(seen.splice(2)).toEqual(['PING_SERVER_ERROR'])
    expect(lost).toHaveBeenCalledOnce()
    // Status 0 without the name of a timeout is a refusal at once, which `outage$` does not
    // report; and as the status is offline already, no second `PING_SERVER_ERROR` gets through.
    ping.mockReturnValue(throwError(() => ({ status: 0 })))
    apiSilence$.next()
    expect(seen).toHaveLength(2)
    expect(lost).toHaveBeenCalledOnce()
  })

  it('rests while the browser is offline, and goes out at once when it is back', () => {
    goOnline(false)
    action$.next(firebaseAuthSuccess('u1'))
    vi.advanceTimersByTime(600_000)
    expect(seen).toEqual(['PING_SERVER_ERROR'])
    // The schedule and the waiting epic both hear this. The schedule's ping succeeds at once,
    // which ends the wait before its timer can add a second ping.
    goOnline(true)
    expect(seen.slice(1)).toEqual(['PING_SERVER', 'PING_SERVER_SUCCESS'])
  })

  it('goes out again a second after one has failed, then every ten, or once another call is answered', () => {
    const ping = vi.mocked(sendHttpRequest).mockReturnValue(respond(503))
    action$.next(firebaseAuthSuccess('u1'))
    vi.advanceTimersByTime(1000)
    expect(ping).toHaveBeenCalledTimes(2)
    vi.advanceTimersByTime(9999)
    expect(ping).toHaveBeenCalledTimes(2)
    vi.advanceTimersByTime(1)
    expect(ping).toHaveBeenCalledTimes(3)
    // The fourth ping is left hanging. The first answer to another call sends it, and the second
    // finds `take(1)` used up until a new error arrives. The 10_000 timer of the third failure
    // still runs, so the fifth ping goes out at 21_000 and replaces the hanging one.
    ping.mockReturnValue(NEVER)
    apiAnswer$.next()
    apiAnswer$.next()
    expect(ping).toHaveBeenCalledTimes(4)
    ping.mockReturnValue(respond(200))
    vi.advanceTimersByTime(10_000)
    expect(seen.at(-1)).toBe('PING_SERVER_SUCCESS')
    apiAnswer$.next()
    vi.advanceTimersByTime(60_000)
    expect(ping).toHaveBeenCalledTimes(5)
  })

  it('stops when the new sign-in has no member', () => {
    action$.next(firebaseAuthSuccess('u1'))
    action$.next(firebaseAuthSuccess(null))
    vi.advanceTimersByTime(600_000)
    expect(seen).toHaveLength(2)
  })

  it('goes out every ten seconds while somebody waits for the server', () => {
    const answer = vi.mocked(sendHttpRequest)
    answer.mockImplementation(() => throwError(() => ({ status: 0 })))
    action$.next({
      type: '@@people/LOAD_PAGE_ERROR',
      payload: { mode: ViewMode.ENONET, err: { status: 0 } },
    })
    // Without an answer the first pause is 0, so pings go out at 0, 10_000 and 20_000 ms: three
    // pairs, the six entries skipped below.
    vi.advanceTimersByTime(20_000)
    goOnline(false)
    vi.advanceTimersByTime(60_000)
    expect(answer).toHaveBeenCalledTimes(3)
    answer.mockReturnValue(respond(200))
    goOnline(true)
    vi.advanceTimersByTime(60_000)
    expect(seen.slice(6)).toEqual(['PING_SERVER', 'PING_SERVER_SUCCESS'])
  })

  it('leaves it to the schedule while nobody sees the page, and asks at once when somebody does', () => {
    const ping = vi
      .mocked(sendHttpRequest)
      .mockImplementation(() => throwError(() => ({ status: 0 })))
    const show = (state: DocumentVisibilityState) => {
      vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
      document.dispatchEvent(new Event('visibilitychange'))
    }
    action$.next(firebaseAuthSuccess('u1'))
    show('hidden')
    vi.advanceTimersByTime(299_999)
    expect(ping).toHaveBeenCalledOnce()
    vi.advanceTimersByTime(1)
    expect(ping).toHaveBeenCalledTimes(2)
    // Coming into view starts the inner streams again with no error, so the first pause of 1000 ms
    // counts and not the 10_000 after a repeated failure.
    show('visible')
    vi.advanceTimersByTime(1000)
    expect(ping).toHaveBeenCalledTimes(3)
  })

  it('leaves a server that has just failed to answer a pause, and one that has refused alone', () => {
    const fail = (status: number) =>
      action$.next({ type: 'LOAD_PAGE_ERROR', payload: { mode: ViewMode.EOTHER, err: { status } } })
    fail(404)
    // A 503 is an answer, so the first pause is 10_000 and not 0.
    fail(503)
    vi.advanceTimersByTime(9999)
    expect(seen).toEqual([])
    vi.advanceTimersByTime(60_000)
    expect(seen).toEqual(['PING_SERVER', 'PING_SERVER_SUCCESS'])
  })

  it.each([
    ['an empty answer', () => respond(204)],
    ['no answer', () => throwError(() => ({ status: 0 }))],
  ])('counts %s as out of reach', (_name, answer) => {
    vi.mocked(sendHttpRequest).mockImplementation(answer)
    action$.next(pingServer())
    expect(seen).toEqual(['PING_SERVER_ERROR'])
  })

  it('tells of the newest ping only', () => {
    const first = new Subject<HttpResponse>()
    vi.mocked(sendHttpRequest).mockReturnValueOnce(first)
    action$.next(pingServer())
    action$.next(pingServer())
    // `switchMap` has let go of the first ping, so its 500 reaches nobody.
    first.next({ status: 500 } as HttpResponse)
    expect(seen).toEqual(['PING_SERVER_SUCCESS'])
  })
})

it('the server status follows the pings and keeps its record otherwise', () => {
  const asked = serverStatus(undefined, pingServer())
  expect(asked).toEqual({ isOnline: true, isFetching: true })
  const lost = serverStatus(asked, pingServerError())
  expect(lost).toEqual({ isOnline: false, isFetching: false })
  expect(serverStatus(lost, pingServerSuccess()).isOnline).toBe(true)
  // `toBe` asks for the very same object: an action that is not about pings must not make a new
  // state.
  expect(serverStatus(lost, { type: 'other', payload: {} })).toBe(lost)
})
