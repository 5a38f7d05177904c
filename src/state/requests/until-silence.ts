import {
  catchError,
  EMPTY,
  ignoreElements,
  merge,
  type Observable,
  race,
  repeat,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { apiSilence$, USUAL_WAIT } from '~/core-utilities/api-answers'
import { hasNoAnswer } from '~/core-utilities/failures'
import { sendHttpRequest } from '~/platform/http-client'
import { answerPiece$ } from '~/platform/http-progress'
import { pingServerEpics } from '~/state/server/ping-server-epics'

/** In ms: also where photos fill the line a ping is answered by then. */
const LONGEST_PING = 10_000

const ping = () => sendHttpRequest({ ...pingServerEpics.getRequestConfig(), timeout: LONGEST_PING })

/** Fails as soon as nothing at all is answered any more. */
const silence$: Observable<never> = timer(USUAL_WAIT).pipe(
  switchMap(() => merge(ping(), answerPiece$).pipe(take(1), ignoreElements())),
  catchError((error) => {
    if (!hasNoAnswer(error)) return EMPTY
    apiSilence$.next()
    throw error
  }),
  repeat(),
)

/**
 * A line may be dead though the device has a network: then a command fails, and its member can go on. One
 * that takes the server long is waited for.
 */
export const untilSilence = <Answer>(answer$: Observable<Answer>): Observable<Answer> =>
  race(answer$, silence$)
