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

/** When a ping reaches the server after one that did not: what has waited goes on. */
export const outageEnd$ = new Subject<void>()
