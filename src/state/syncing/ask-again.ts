import {
  catchError,
  defer,
  EMPTY,
  merge,
  type Observable,
  share,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { sendHttpRequest } from '~/platform/http-client'
import { pingServerEpics } from '~/state/server/ping-server-epics'

/** In ms: most answers have come by then. */
const PATIENCE = 10_000
/** In ms: a ping without an answer gives way to the next. */
const PING_INTERVAL = 4000

/** Once, when the server can be reached: for all who wait for that. */
const reached$ = timer(0, PING_INTERVAL).pipe(
  switchMap(() =>
    sendHttpRequest(pingServerEpics.getRequestConfig()).pipe(catchError(() => EMPTY)),
  ),
  take(1),
  share(),
)

/**
 * For questions only. A server that fell silent has forgotten them, and the line tells nobody: what has
 * waited long is asked again as soon as the server can be reached. On a slow line the first question is
 * still on its way, so whichever answer comes first counts.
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
