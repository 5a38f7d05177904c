import { lastValueFrom, type Observable, ReplaySubject, tap, timeout } from 'rxjs'

export interface TransferReport {
  lengthComputable: boolean
  loaded: number
  total: number
}

/** The way of one file into the object storage. */
export interface Transfer {
  promise: Promise<unknown>
  observable: Observable<TransferReport>
}

/** A connection that has died gives no sign of it. In ms. */
const LONGEST_SILENCE = 3 * 60_000

const isReport = (event: unknown): event is TransferReport =>
  typeof (event as Partial<TransferReport> | null)?.lengthComputable === 'boolean'

/** Begins at once. The stream gives reports of progress, and last the result. */
export function startTransfer(event$: Observable<unknown>): Transfer {
  const report$ = new ReplaySubject<TransferReport>(1)
  const promise = lastValueFrom(
    event$.pipe(
      timeout({ each: LONGEST_SILENCE }),
      tap((event) => isReport(event) && report$.next(event)),
    ),
  )
  promise.then(
    () => report$.complete(),
    (error) => report$.error(error),
  )
  return { promise, observable: report$.asObservable() }
}
