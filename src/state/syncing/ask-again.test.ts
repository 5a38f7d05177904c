/*
 * Runs `askAgain` on fake time, with the HTTP client mocked to act as the ping, and checks that it
 * gives up on a dead line but waits on a slow one. `pingTakes` sets how the ping ends, `ask`
 * records what the caller is told, and the tests then move the clock.
 */
import { interval, NEVER, type Observable, of, switchMap, tap, throwError, timer } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import { answerPiece$, sentPiece$ } from '~/platform/http-progress'
import { askAgain } from './ask-again'

vi.mock('~/platform/http-client')

const answer = {} as HttpResponse
const after = (wait: number) => timer(wait).pipe(switchMap(() => of(answer)))

/** A ping that is answered so late, or ends with its patience. */
const pingTakes = (wait: number) =>
  vi.mocked(sendHttpRequest).mockImplementation(({ timeout = 0 }) => {
    // A ping slower than the timeout it was sent with fails with status 0 when that timeout ends.
    // An infinite wait therefore takes this way and is never handed to a timer.
    const isLate = wait > timeout
    const lapse$ = timer(timeout).pipe(switchMap(() => throwError(() => ({ status: 0 }))))
    return (isLate ? lapse$ : after(wait)) as Observable<HttpResponse>
  })

const ask = (send: () => Observable<unknown>) => {
  const told: unknown[] = []
  askAgain(send).subscribe({ next: () => told.push('answer'), error: (err) => told.push(err) })
  return told
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('fails within 15 seconds on a dead line, where one ping serves all who ask', () => {
  pingTakes(Number.POSITIVE_INFINITY)
  const told = [ask(() => NEVER), ask(() => NEVER)]
  vi.advanceTimersByTime(14_999)
  expect(told).toEqual([[], []])
  vi.advanceTimersByTime(1)
  expect(told).toEqual([[{ status: 0 }], [{ status: 0 }]])
  expect(sendHttpRequest).toHaveBeenCalledOnce()
})

it.each([
  ['every answer takes eight seconds', { ping: 8000, answer: 8000, traffic$: NEVER }],
  [
    'no ping comes through beside a large answer',
    {
      ping: Number.POSITIVE_INFINITY,
      answer: 60_000,
      traffic$: interval(3000).pipe(tap(() => answerPiece$.next())),
    },
  ],
  [
    'no ping comes through beside a photo on its way out',
    {
      ping: Number.POSITIVE_INFINITY,
      answer: 60_000,
      traffic$: interval(3000).pipe(tap(() => sentPiece$.next())),
    },
  ],
])('waits on a slow line, where %s', (_how, { ping, answer, traffic$ }) => {
  pingTakes(ping)
  // Where pings fail, a piece every three seconds is the only sign of life during the minute.
  const traffic = traffic$.subscribe()
  const told = ask(() => after(answer))
  vi.advanceTimersByTime(60_000)
  traffic.unsubscribe()
  // A single entry means that no failure came first, and that a repeated question, if one was
  // sent, brought no second answer.
  expect(told).toEqual(['answer'])
})
