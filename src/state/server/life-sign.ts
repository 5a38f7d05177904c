import {
  catchError,
  defer,
  EMPTY,
  finalize,
  ignoreElements,
  merge,
  type Observable,
  share,
  take,
} from 'rxjs'
import { apiAnswer$, outage$, USUAL_WAIT } from '~/core-utilities/api-answers'
import { hasNoAnswer } from '~/core-utilities/failures'
import { API_BASE } from '~/core-utilities/rest-access'
import { type HttpRequestConfig, sendHttpRequest } from '~/platform/http-client'
import { answerPiece$, fileArrival$, sentPiece$ } from '~/platform/http-progress'

/** In ms: also where photos fill the line a ping is answered by then. */
const LONGEST_PING = 10_000

/** The name of the error of a call that took too long. */
const TIMEOUT = 'AjaxTimeoutError'

export const PING_URL = `${API_BASE}/server-status`

/** No token goes with it: a ping tells nothing about the member. */
export const buildPing = (timeout: number): HttpRequestConfig => ({
  method: 'GET',
  crossDomain: true,
  responseType: 'json',
  timeout,
  url: PING_URL,
})

/**
 * Ends with the first piece of any answer, or of a file on its way out, and fails when none comes: then the
 * line is dead, though the device may have a network. One ping serves all who wait.
 */
export const lifeSign$: Observable<never> = defer(() => {
  let latestFile = Number.NEGATIVE_INFINITY
  const noting = fileArrival$.subscribe(() => {
    latestFile = performance.now()
  })
  return merge(
    defer(() => sendHttpRequest(buildPing(LONGEST_PING))),
    answerPiece$,
    sentPiece$,
    apiAnswer$,
  ).pipe(
    take(1),
    ignoreElements(),
    catchError((error) => {
      if (!hasNoAnswer(error)) return EMPTY
      const isTooLate = Object(error).name === TIMEOUT
      // After an update, a ping waits behind all the new code on a slow line.
      if (isTooLate && performance.now() - latestFile < USUAL_WAIT) return EMPTY
      // What is refused at once has a line, if no server.
      if (isTooLate) outage$.next()
      throw error
    }),
    finalize(() => noting.unsubscribe()),
  )
}).pipe(share())
