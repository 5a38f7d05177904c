/*
 * Checks when the error handlers restart a failing stream and how they give up, how often polling
 * signals, and what reading a file emits. The handlers and the polling run on a fake clock, so
 * each delay can be added up exactly. The clock is real again for the file tests, which await an
 * actual `FileReader`.
 */
import { catchError, defer, lastValueFrom, throwError, toArray } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler, errorHandler } from './error-handlers'
import { buildPolling$ } from './polling'
import { readAsDataURL } from './read-as-data-url'

/**
 * With `error` as its only method, this logger also demands that a plain Error counts as a fault:
 * the handler would otherwise call `info`, which does not exist here.
 */
const logger = { error: vi.fn() } as unknown as Logger

describe('error handlers', () => {
  beforeEach(() => vi.useFakeTimers())
  afterEach(() => vi.useRealTimers())

  const failing = () => {
    const attempt = vi.fn(() => throwError(() => new Error('down')))
    // `defer` calls `attempt` at each subscription, so its call count is the first run plus the
    // restarts.
    return { attempt, source$: defer(attempt) }
  }

  it('restart an epic 100 times, a little later each time, and then let it end', () => {
    const { attempt, source$ } = failing()
    const complete = vi.fn()
    source$.pipe(catchError(epicErrorHandler(logger, 'onSave'))).subscribe({ complete })
    // The first restart waits 1 * 2 + 100 = 102 ms, so 101 ms is one too few.
    vi.advanceTimersByTime(101)
    expect(attempt).toHaveBeenCalledTimes(1)
    vi.advanceTimersByTime(1)
    expect(attempt).toHaveBeenCalledTimes(2)
    // The 100 delays run from 102 to 300 ms and add up to 20,100 ms, so this leaves ample time for
    // the 101st failure, which completes the stream.
    vi.advanceTimersByTime(100_000)
    expect(attempt).toHaveBeenCalledTimes(101)
    expect(complete).toHaveBeenCalled()
  })

  it.each([
    ['null once', null, [null]],
    ['nothing without a fallback', undefined, []],
    ['what the function makes of the last error', (err: unknown) => String(err), ['Error: down']],
  ])('give up after the last attempt with %s', (_name, fallback, expected) => {
    const { attempt, source$ } = failing()
    const given: unknown[] = []
    source$
      .pipe(catchError(errorHandler(logger, 'sync', fallback, 2, 1000)))
      .subscribe((value) => given.push(value))
    // Two restarts wait 1000 and 2000 ms; the third failure then finds the attempts used up and
    // gets the fallback.
    vi.advanceTimersByTime(3000)
    expect(attempt).toHaveBeenCalledTimes(3)
    expect(given).toEqual(expected)
    expect(logger.error).toHaveBeenLastCalledWith({ err: new Error('down') }, 'sync err=down')
  })

  it('poll once at once and then the given number of times', () => {
    const next = vi.fn()
    const complete = vi.fn()
    buildPolling$(10_000, 6).subscribe({ next, complete })
    expect(next).toHaveBeenCalledTimes(1)
    vi.advanceTimersByTime(60_000)
    expect(next).toHaveBeenCalledTimes(7)
    expect(complete).toHaveBeenCalled()
  })
})

describe('readAsDataURL', () => {
  const file = new File(['hi'], 'note.txt', { type: 'text/plain' })
  const read = { name: 'note.txt', type: 'text/plain', size: 2, url: 'data:text/plain;base64,aGk=' }

  it('gives the read file once, and its progress only when asked', async () => {
    expect(await lastValueFrom(readAsDataURL(file).pipe(toArray()))).toEqual([
      { ...read, progress: null },
    ])
    const steps = await lastValueFrom(readAsDataURL(file, { useProgress: true }).pipe(toArray()))
    expect(steps.length).toBeGreaterThan(1)
    // Both bytes are loaded at the first progress event: 100 * 2 / 2. The final value starts from
    // the unread form again, so its progress is null.
    expect(steps[0]).toMatchObject({ url: null, progress: 100 })
    expect(steps.at(-1)).toEqual({ ...read, progress: null })
  })
})
