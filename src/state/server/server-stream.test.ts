/*
 * Checks how log records become messages and how batches of them are shipped. The first suite
 * gives a `ServerStream` fake timers and a request factory that notes the texts of each batch it
 * is handed, while `answer` and `isSignedIn` decide what becomes of it. The second calls
 * `buildData` and `buildMessage` directly, with no stream.
 */
import { defer, type Observable, of, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { LogRecord } from '~/core-utilities/logging/log-record'
import type { HttpResponse } from '~/platform/http-client'
import type { RootState } from '~/state/root-state'
import { buildData, buildMessage, type LogMessage } from './log-message'
import { ServerStream } from './server-stream'

const record = (fields: Partial<LogRecord> = {}): LogRecord => ({
  name: 'app',
  childName: 'tasks/epics',
  level: 50,
  msg: 'onSave',
  time: new Date(5),
  v: 1,
  ...fields,
})

describe('the server log stream', () => {
  let isSignedIn = true
  let answer: () => Observable<HttpResponse>
  const attempts: string[][] = []
  const requestFactory = {
    hasRequiredAuth: () => isSignedIn,
    sendRequest: (messages: LogMessage[]) => {
      // Counts the batches handed over, not the requests: a retry subscribes again to the
      // observable returned here, without a new call.
      attempts.push(messages.map(({ msg }) => msg))
      return answer()
    },
  }
  const getState = () => ({}) as RootState

  beforeEach(() => {
    vi.useFakeTimers()
    vi.spyOn(console, 'error').mockImplementation(() => {})
    attempts.length = 0
    isSignedIn = true
    answer = () => of({} as HttpResponse)
  })
  afterEach(() => vi.useRealTimers())

  it('holds all records until it starts, then sends what came in every interval', () => {
    const stream = new ServerStream({ requestFactory })
    stream.write(record({ msg: 'a' }))
    vi.advanceTimersByTime(60_000)
    stream.write(record({ msg: 'b' }))
    expect(attempts).toEqual([])
    // Starting flushes at once. The next two intervals find nothing and send no empty batch, and
    // `c`, written at 60_000 ms, leaves at 90_000.
    stream.start(getState)
    expect(attempts).toEqual([['a', 'b']])
    vi.advanceTimersByTime(60_000)
    stream.write(record({ msg: 'c' }))
    vi.advanceTimersByTime(30_000)
    expect(attempts).toEqual([['a', 'b'], ['c']])
  })

  it('drops a batch while nobody is signed in, and goes on with the next', () => {
    const stream = new ServerStream({ requestFactory })
    isSignedIn = false
    stream.write(record({ msg: 'lost' }))
    stream.start(getState)
    // Sign-in is judged when a batch leaves, so this comes too late for `lost`.
    isSignedIn = true
    stream.write(record({ msg: 'kept' }))
    vi.advanceTimersByTime(30_000)
    expect(attempts).toEqual([['kept']])
  })

  it('tries a refused batch 21 times, while later batches go out', () => {
    let sends = 0
    answer = () =>
      defer(() => {
        // Runs once per subscription, so it counts the tries, the first one included.
        sends += 1
        return throwError(() => ({ status: 500 }))
      })
    const stream = new ServerStream({ requestFactory })
    stream.write(record())
    stream.start(getState)
    // The last try comes no sooner than 1_050_000 ms after the start, or 17.5 minutes, and the
    // long wait after it brings no other.
    vi.advanceTimersByTime(1_050_000 - 1)
    expect(sends).toBe(20)
    vi.advanceTimersByTime(1_000_000)
    expect(sends).toBe(21)
    expect(attempts).toHaveLength(1)

    answer = () => of({} as HttpResponse)
    stream.write(record({ msg: 'next' }))
    vi.advanceTimersByTime(30_000)
    expect(attempts.at(-1)).toEqual(['next'])
  })
})

describe('a message of the server log', () => {
  const failedCall = {
    name: 'AjaxError',
    message: 'ajax error 500',
    status: 500,
    response: { code: 'x' },
    request: { method: 'POST', url: 'https://api/api/tasks', body: '{"name":"Mast"}', timeout: 0 },
  }

  it('names the logger and the moment, and has no data when there is none', () => {
    expect(buildMessage(record())).toMatchObject({
      device: 'browser',
      deviceVersion: '',
      name: 'tasks/epics',
      msg: 'onSave',
      type: null,
      date: 5,
      data: null,
    })
    expect(buildMessage(record({ childName: undefined })).name).toBe('app')
  })

  it('has a form that JSON takes', () => {
    // `JSON.stringify` throws on a bigint, so each has to be a text by then. `type` becomes a
    // field of the message itself, while the others go into `data`.
    const message = buildMessage(record({ size: 5n, type: 7n, err: { code: 1n } }))
    expect(JSON.parse(JSON.stringify(message))).toMatchObject({
      type: '7',
      data: { size: '5', err: { code: '1' } },
    })
  })

  it('keeps an error that is a text alone', () => {
    // A text has no `request`, so it is kept whole and not picked apart.
    const err = 'The disk is gone' as unknown as LogRecord['err']
    expect(buildData(record({ err }))).toEqual({ err })
  })

  it('tells a failed call by its request and its answer', () => {
    // The error itself serves as the response: `status` comes from it and `body` from its
    // `response`. The `timeout` of the request is left out.
    expect(buildData(record({ err: failedCall, taskId: 't1' }))).toEqual({
      taskId: 't1',
      err: { name: 'AjaxError', message: 'ajax error 500', status: 500 },
      request: { method: 'POST', url: 'https://api/api/tasks', body: '{"name":"Mast"}' },
      response: { status: 500, url: undefined, body: { code: 'x' } },
    })
  })

  it('carries nothing of a sign-in, and no password or token from anywhere', () => {
    // The `/auth/` in the address keeps both bodies out altogether; the second case has no such
    // address, so there it is the masking that has to remove the token.
    const request = {
      url: 'https://api/auth/signup',
      body: '{"email":"ann@example.org","password":"hunter2"}',
    }
    const response = { message: 'ann@example.org is taken' }
    const signUp = buildData(record({ err: { ...failedCall, request, response } }))
    expect(JSON.stringify(signUp)).not.toMatch(/hunter2|ann@/)

    const other = buildData(
      record({ err: { ...failedCall, request: { url: 'x', body: '{"token":"abc123"}' } } }),
    )
    expect(JSON.stringify(other)).not.toContain('abc123')
  })
})
