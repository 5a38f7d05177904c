import {
  catchError,
  debounceTime,
  defer,
  EMPTY,
  merge,
  type Observable,
  share,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { sendHttpRequest } from '~/platform/http-client'
import { answerPiece$ } from '~/platform/http-progress'
import { pingServerEpics } from '~/state/server/ping-server-epics'

/** In ms: most answers have come by then. */
const PATIENCE = 10_000
/** In ms: a ping without an answer gives way to the next. */
const PING_INTERVAL = 4000
/** In ms without a piece of any answer: nothing is arriving. */
const LULL = 2000

/** Once, when the server can be reached: for all who wait for that. */
const reached$ = timer(0, PING_INTERVAL).pipe(
  switchMap(() =>
    sendHttpRequest(pingServerEpics.getRequestConfig()).pipe(catchError(() => EMPTY)),
  ),
  take(1),
  switchMap(() => answerPiece$.pipe(startWith(null), debounceTime(LULL), take(1))),
  share(),
)

/**
 * For questions only. A server that fell silent has forgotten them, and the line tells nobody: what has
 * waited long is asked again as soon as the server can be reached and nothing more arrives from it: a
 * slow line is not burdened with the same answer twice. Whichever comes first counts.
 */
export const askAgain = <Answer>(
  send: () => Observable<Answer>,
  patience = PATIENCE,
): Observable<Answer> =>
  merge(
    defer(send),
    timer(patience).pipe(
      switchMap(() => reached$),
      switchMap(() => askAgain(send, 2 * patience)),
    ),
  ).pipe(take(1))
