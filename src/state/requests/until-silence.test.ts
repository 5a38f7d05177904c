/*
 * Checks with fake timers how untilSilence treats a command that stays unanswered: after 5 seconds
 * of silence it pings, and what becomes of the ping decides whether the command may go on waiting
 * or fails.
 */
import { NEVER, of, Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import { answerPiece$ } from '~/platform/http-progress'
import { untilSilence } from './until-silence'

vi.mock('~/platform/http-client')

const ping = vi.mocked(sendHttpRequest)

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('waits for a slow answer as long as anything else is answered', () => {
  const answer$ = new Subject<string>()
  const seen = vi.fn()
  untilSilence(answer$).subscribe(seen)
  ping.mockReturnValueOnce(of({} as HttpResponse))
  // An error status is an answer as well, so the waiting goes on. The third ping stays open, so
  // the command's own answer arrives while a ping is pending.
  ping.mockReturnValueOnce(throwError(() => ({ status: 503 })))
  ping.mockReturnValueOnce(NEVER)
  // Three silences of 5000 ms make three pings. None may follow in the 60 seconds after the
  // answer, although answer$ never completes.
  vi.advanceTimersByTime(15_000)
  expect(ping).toHaveBeenCalledTimes(3)
  answerPiece$.next()
  answer$.next('saved')
  vi.advanceTimersByTime(60_000)
  expect(seen).toHaveBeenCalledExactlyOnceWith('saved')
  expect(ping).toHaveBeenCalledTimes(3)
})

it('takes no line for dead that still brings files of the app', () => {
  let tell = (_sizes: number[]) => {}
  vi.stubGlobal(
    'PerformanceObserver',
    class {
      observe() {}
      disconnect() {}
      constructor(hear: (files: object) => void) {
        tell = (sizes) =>
          hear({ getEntries: () => sizes.map((transferSize) => ({ transferSize })) })
      }
    },
  )
  const fail = vi.fn()
  untilSilence(NEVER).subscribe({ error: fail })
  const pingAlong = (size: number) => {
    // The ping is held open so that the report on loaded files arrives before the ping is lost.
    const lost$ = new Subject<HttpResponse>()
    ping.mockReturnValueOnce(lost$)
    vi.advanceTimersByTime(5000)
    tell([0, size])
    lost$.error({ name: 'AjaxTimeoutError', status: 0 })
  }
  pingAlong(300)
  expect(fail).not.toHaveBeenCalled()
  // The browser had these itself.
  pingAlong(0)
  // Sizes [0, 300] include bytes that came over the network, which outweighs the lost ping; [0, 0]
  // include none, so the second loss ends the command.
  expect(fail).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
})

it('gives a command up once a ping gets no answer either', () => {
  const answer$ = new Subject<string>()
  const fail = vi.fn()
  untilSilence(answer$).subscribe({ error: fail })
  ping.mockReturnValueOnce(throwError(() => ({ status: 0 })))
  vi.advanceTimersByTime(5000)
  expect(fail).toHaveBeenCalledExactlyOnceWith({ status: 0 })
  // Besides passing on the ping's error, giving up must unsubscribe from the command itself.
  expect(answer$.observed).toBe(false)
})
