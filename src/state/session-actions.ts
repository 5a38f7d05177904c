/**
 * What sign-in tells the whole app. The accounts area sends these actions; the machinery below it
 * starts and stops with them.
 */
const creator = <Given extends unknown[], Payload>(
  name: string,
  toPayload: (...given: Given) => Payload,
) => {
  const type = `@@auth/${name}`
  return Object.assign((...given: Given) => ({ type, payload: toPayload(...given) }), {
    TYPE: type,
  })
}

/** The realtime database knows the member: the per-user work starts. */
export const firebaseAuthSuccess = creator('AUTH_FIREBASE_SUCCESS', (userId: string | null) => ({
  userId,
}))

/** Signing in with what the device holds has ended, one way or the other. */
export const initAuthComplete = creator(
  'INIT_AUTH_COMPLETE',
  (err: unknown, userId: string | null, completedBy: string) => ({ err, userId, completedBy }),
)

export const requestLogout = creator('REQUEST_LOGOUT', () => ({}))
