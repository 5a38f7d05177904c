import {
  catchError,
  combineLatest,
  distinctUntilChanged,
  filter,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  pairwise,
  race,
  scan,
  shareReplay,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { logger } from '~/requirements/logger'
import type { FileRequirement } from '~/requirements/requirement-record'

/** How long a row waits for the server to count what has left the device, in ms. */
const LONGEST_WAIT = 60_000

export interface UploadSources {
  /** The number of a requirement's files in the upload queue. */
  getTotalByKey(requirementId: string): number
  size$(): Observable<number>
  /** The requirements for which an upload has failed. */
  failures$: Observable<string | undefined>
}

/**
 * How many files of a requirement are still to reach it. After the last one has left the device, there
 * is one more to wait for: the server has yet to say that work has begun.
 */
export function watchUploadCount(
  requirement$: Observable<Pick<FileRequirement, 'id' | 'status'>>,
  { getTotalByKey, size$, failures$ }: UploadSources,
): Observable<number> {
  const id$ = requirement$.pipe(
    map(({ id }) => id),
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: true }),
  )
  const status$ = requirement$.pipe(
    map(({ status }) => status),
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: true }),
  )
  const count$ = id$.pipe(
    switchMap((id) =>
      size$().pipe(
        startWith(0),
        map(() => getTotalByKey(id)),
      ),
    ),
    distinctUntilChanged(),
    catchError(epicErrorHandler<number>(logger, 'state$')),
    shareReplay({ bufferSize: 1, refCount: true }),
  )
  const isBegun$ = status$.pipe(filter((status) => status !== 'pending'))
  const hasFailed$ = combineLatest([id$, failures$]).pipe(filter(([id, failed]) => failed === id))
  const isWaiting$ = count$.pipe(
    startWith(0),
    pairwise(),
    filter(([before, now]) => before > 0 && now === 0),
    mergeMap(() =>
      race(isBegun$, hasFailed$, timer(LONGEST_WAIT)).pipe(
        take(1),
        map(() => false),
        startWith(true),
      ),
    ),
    scan((_before, isWaiting) => isWaiting, false),
    startWith(false),
  )
  return combineLatest([merge(of(0), count$), isWaiting$]).pipe(
    map(([count, isWaiting]) => (isWaiting ? 1 : count)),
    distinctUntilChanged(),
  )
}
