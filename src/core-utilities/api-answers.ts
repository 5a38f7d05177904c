import { Subject } from 'rxjs'

/** At each success of a call, whichever layer has sent it: the server can be reached. */
export const apiAnswer$ = new Subject<void>()

/**
 * At each call that gets no answer, or none for long, and when the database is lost: perhaps the first sign
 * of an outage that the browser does not see.
 */
export const apiSilence$ = new Subject<void>()

/** In ms: most answers have come by then. What takes longer may never come, though there is a network. */
export const USUAL_WAIT = 5000

/** Raises a doubt about the line when an answer takes long; gives what ends the wait. */
export function awaitAnswer() {
  const doubt = setTimeout(() => apiSilence$.next(), USUAL_WAIT)
  return () => clearTimeout(doubt)
}

/** Whenever neither a ping is answered nor any other call, though they could be sent. */
export const outage$ = new Subject<void>()

/** When a ping reaches the server after one that did not: what has waited goes on. */
export const outageEnd$ = new Subject<void>()
