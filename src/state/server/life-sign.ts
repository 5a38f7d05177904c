import { catchError, defer, EMPTY, ignoreElements, merge, type Observable, share, take } from 'rxjs'
import { apiAnswer$, outage$ } from '~/core-utilities/api-answers'
import { isWebBuild } from '~/core-utilities/build-target'
import { hasNoAnswer } from '~/core-utilities/failures'
import { API_BASE } from '~/core-utilities/rest-access'
import { type HttpRequestConfig, sendHttpRequest } from '~/platform/http-client'
import { answerPiece$, fileArrival$ } from '~/platform/http-progress'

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
 * Ends with the first piece of any answer, and fails when none comes: then the line is dead, though the
 * device may have a network. One ping serves all who wait.
 */
export const lifeSign$: Observable<never> = merge(
  defer(() => sendHttpRequest(buildPing(LONGEST_PING))),
  answerPiece$,
  apiAnswer$,
  // After an update a ping waits behind all the new code. A phone has that on the device.
  isWebBuild() ? fileArrival$ : EMPTY,
).pipe(
  take(1),
  ignoreElements(),
  catchError((error) => {
    if (!hasNoAnswer(error)) return EMPTY
    // What is refused at once has a line, if no server.
    if (Object(error).name === TIMEOUT) outage$.next()
    throw error
  }),
  share(),
)
