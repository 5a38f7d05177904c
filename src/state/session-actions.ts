import { defineAction } from './action'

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

export const requestLogout = defineAction('@@auth/REQUEST_LOGOUT', () => ({}))
