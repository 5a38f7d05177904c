import type { Observable } from 'rxjs'
import { defineAction, ofType, type ReduxAction } from './action'

// What sign-in tells the whole app. The accounts area sends these actions; the machinery below it
// starts and stops with them.

/** The realtime database knows the member: the per-user work starts. */
export const firebaseAuthSuccess = defineAction(
  '@@auth/AUTH_FIREBASE_SUCCESS',
  (userId: string | null) => ({ userId }),
)

/** Signing in with what the device holds has ended, one way or the other. */
export const initAuthComplete = defineAction(
  '@@auth/INIT_AUTH_COMPLETE',
  (err: unknown, userId: string | null, completedBy: string) => ({ err, userId, completedBy }),
)

/**
 * The tokens have run out, unasked. Unlike a logout this leaves the device, and all that still waits
 * to be sent, as they are: the same member goes on after signing in again.
 */
export const sessionExpired = defineAction('@@auth/SESSION_EXPIRED', () => ({
  err: new Error('The session has expired'),
}))

export const requestLogout = defineAction('@@auth/REQUEST_LOGOUT', () => ({}))

/** Ends what runs by the tokens of a session, such as the pings and the syncing of lists. */
export const sessionEnds$ = (action$: Observable<ReduxAction>) =>
  action$.pipe(ofType(sessionExpired, requestLogout))
