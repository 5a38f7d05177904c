import {
  concat,
  debounceTime,
  defer,
  merge,
  type Observable,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { answerPiece$ } from '~/platform/http-progress'
import { untilSilence } from '~/state/requests/until-silence'
import { lifeSign$ } from '~/state/server/life-sign'

/** In ms: most answers have come by then. */
const PATIENCE = 10_000
/** In ms without a piece of any answer: nothing is arriving. */
const LULL = 2000

/** Once the server can be reached, and nothing more arrives from it. */
const lull$ = concat(lifeSign$, answerPiece$.pipe(startWith(null), debounceTime(LULL), take(1)))

const repeatAfter = <Answer>(
  patience: number,
  send: () => Observable<Answer>,
): Observable<Answer> =>
  merge(
    defer(send),
    timer(patience).pipe(
      switchMap(() => lull$),
      switchMap(() => repeatAfter(2 * patience, send)),
    ),
  ).pipe(take(1))

/**
 * For questions only. A server that fell silent has forgotten them, and the line tells nobody: what has
 * waited long is asked again as soon as the server can be reached and nothing more arrives from it: a
 * slow line is not burdened with the same answer twice. Whichever comes first counts. On a dead line it
 * fails.
 */
export const askAgain = <Answer>(send: () => Observable<Answer>): Observable<Answer> =>
  untilSilence(repeatAfter(PATIENCE, send))
