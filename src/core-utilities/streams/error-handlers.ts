import { EMPTY, type Observable, of, switchMap, throwError, timer } from 'rxjs'
import { isFault } from '~/core-utilities/failures'
import { isRecord } from '~/core-utilities/is-record'
import type { Logger } from '~/core-utilities/logging/logger'

export const MAX_ERROR_COUNT = 100

type CatchHandler<Value> = (error: unknown, source$: Observable<Value>) => Observable<Value>

const restart = <Value>(source$: Observable<Value>, delay: number) =>
  timer(delay).pipe(switchMap(() => source$))

/**
 * Keeps an epic alive: logs the error and subscribes again a little later. Make one for each epic,
 * since it counts that epic's errors over its whole life; the 101st ends it.
 */
export function epicErrorHandler<Value>(logger: Logger, name: string): CatchHandler<Value> {
  let count = 0
  return (err, source$) => {
    logger.error({ err }, name)
    if (count >= MAX_ERROR_COUNT) return EMPTY
    count += 1
    return restart(source$, count * 2 + 100)
  }
}

const describe = (name: string, error: unknown) =>
  isRecord(error) ? `${name} err=${(error as { message?: string }).message}` : name

/**
 * Keeps a long-lived stream alive through outages, with growing delays; after the last attempt the
 * fallback takes its place. An absent fallback ends the stream silently; null is emitted once.
 */
export function errorHandler<Value, Fallback = never>(
  logger: Logger,
  name: string,
  mapTo?: Fallback | ((error: unknown) => Fallback | undefined),
  maxAttempts = 20,
  multiplier = 5000,
): (error: unknown, source$: Observable<Value>) => Observable<Value | Fallback> {
  let count = 0
  return (err, source$) => {
    logger[isFault(err) ? 'error' : 'info']({ err }, describe(name, err))
    if (count < maxAttempts) {
      count += 1
      return restart(source$, count * multiplier)
    }
    try {
      const fallback =
        typeof mapTo === 'function' ? (mapTo as (error: unknown) => Fallback)(err) : mapTo
      return fallback === undefined ? EMPTY : of(fallback)
    } catch (failure) {
      return throwError(() => failure)
    }
  }
}
