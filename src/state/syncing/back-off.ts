import {
  catchError,
  defer,
  EMPTY,
  filter,
  merge,
  NEVER,
  type Observable,
  of,
  race,
  skip,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { outageEnd$ } from '~/core-utilities/api-answers'
import { getRetryDelay, isFault, judgeFailure } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import type { Logger } from '~/core-utilities/logging/logger'
import type { HttpResponse } from '~/platform/http-client'
import { viewModeFromErrorStatus } from '~/state/enums'
import { getOnline$ } from '~/state/server/online-stream'

type RetryRule = (err: unknown, errorCount: number) => boolean

const MOST_RETRIES = 5

/** What the error actions of lists and records tell. */
export const describeFailure = (err: unknown) => ({
  err,
  mode: viewModeFromErrorStatus(getErrorStatus(err)),
})

export const useMaxAttempts = (_err: unknown, errorCount: number, maxAttempts = 10) =>
  errorCount < maxAttempts

/** When the device has a network again, or the server answers again: what has waited goes on. */
export const back$ = merge(defer(getOnline$).pipe(skip(1), filter(Boolean)), outageEnd$)

/**
 * Sends a request again after 5, 10, 15… seconds, or as soon as an outage ends or somebody asks for
 * it, for as long as the rule allows; then the fallback takes its place. An absent fallback ends the
 * stream silently, a throwing one fails it.
 */
export function expoBackoff<Value, Fallback = never>(
  logger: Logger,
  name: string,
  mapTo?: Fallback | ((err: unknown) => Fallback | undefined),
  performRetry: RetryRule = useMaxAttempts,
  asked$: Observable<unknown> = NEVER,
) {
  let errorCount = 0
  return (err: unknown, source$: Observable<Value>): Observable<Value | Fallback> => {
    // Without a session nothing was sent.
    const isExpected = !isFault(err) || judgeFailure(err) === 'signed out'
    logger[isExpected ? 'info' : 'error']({ err }, name)
    if (performRetry(err, errorCount)) {
      errorCount += 1
      return race(timer(getRetryDelay(errorCount)), back$, asked$).pipe(
        take(1),
        switchMap(() => source$),
      )
    }
    return defer(() => {
      const fallback =
        typeof mapTo === 'function' ? (mapTo as (err: unknown) => Fallback)(err) : mapTo
      return fallback === undefined ? EMPTY : of(fallback)
    })
  }
}

/** For calls whose last failure is told further on. */
const rethrow = (err: unknown): never => {
  throw err
}

interface Retries {
  logger: Logger
  name: string
  mayPass(status?: number): boolean
  /** Hears of each failure that another try follows. */
  onDelay?(err: unknown): void
  /** Somebody would rather not wait for the next try. */
  asked$?: Observable<unknown>
}

/**
 * One call with up to five retries. It is formed anew each time, so that a retry carries the token
 * of its own moment, and a missing token is a failure of the call like any other.
 */
export const sendWithRetries = <Answer = HttpResponse>(
  send: () => Observable<Answer>,
  { logger, name, mayPass, onDelay, asked$ }: Retries,
): Observable<Answer> =>
  defer(send).pipe(
    catchError(
      expoBackoff<Answer>(
        logger,
        name,
        rethrow,
        (err, errorCount) => {
          const isDelay = errorCount < MOST_RETRIES && mayPass(getErrorStatus(err))
          if (isDelay) onDelay?.(err)
          return isDelay
        },
        asked$,
      ),
    ),
  )
