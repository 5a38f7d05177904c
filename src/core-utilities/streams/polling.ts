import { interval, map, startWith, take } from 'rxjs'

export interface PollingOptions {
  pollInterval: number
  pollCount: number
}

export const BASE_SYNC_OPTIONS: PollingOptions = { pollInterval: 10_000, pollCount: 6 }

/** A signal at once, then one every interval for the given number of times. */
export const buildPolling$ = (pollInterval: number, pollCount: number) =>
  interval(pollInterval).pipe(
    take(pollCount),
    map(() => null),
    startWith(null),
  )
