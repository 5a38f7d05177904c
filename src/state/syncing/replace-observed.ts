import { concat, mergeMap, type Observable, of, timer } from 'rxjs'
import type { ReduxAction } from '~/state/action'

/** Milliseconds for the epics of what was left to end. */
export const SETTLE_TIME = 33

interface Replacement {
  /** Ends what a slice holds now, when it holds something. */
  destroy?: ReduxAction | null
  init?: ReduxAction | null
  /** Milliseconds between the two, for what follows the end to settle; none when absent. */
  delay?: number
}

/**
 * Moves a slice from one parent or record to the next. Switching to a newer replacement while this
 * one waits leaves only the end done.
 */
export function replaceObserved({ destroy, init, delay }: Replacement): Observable<ReduxAction> {
  const end$ = of(...(destroy ? [destroy] : []))
  const start$ = of(...(init ? [init] : []))
  return destroy && delay !== undefined
    ? concat(end$, timer(delay).pipe(mergeMap(() => start$)))
    : concat(end$, start$)
}
