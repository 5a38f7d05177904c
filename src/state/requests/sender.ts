import { filter, map, type Observable, startWith, take, takeUntil } from 'rxjs'
import type { SendMeta } from './request-actions'

/** Passes over commands, and their outcomes, that nobody waits for any more. */
export const onlyAwaited = <Action extends { meta?: Pick<SendMeta, 'isLeft'> }>() =>
  filter<Action>(({ meta }) => !meta?.isLeft)

/** A command can be replaced only for as long as whoever sent it has not left. */
export function watchSender(leaving$: Observable<unknown>, replacing$: Observable<unknown>) {
  const left$ = leaving$.pipe(
    take(1),
    map(() => true),
  )
  return { isLeft$: left$.pipe(startWith(false)), replaced$: replacing$.pipe(takeUntil(left$)) }
}
