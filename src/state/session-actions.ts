/** Makes the creators of the accounts area's actions, which name their payload's members in order. */
export const sessionAction = <Given extends unknown[], Payload>(
  name: string,
  toPayload: (...given: Given) => Payload,
) => {
  const type = `@@auth/${name}`
  return Object.assign((...given: Given) => ({ type, payload: toPayload(...given) }), {
    TYPE: type,
  })
}

// What sign-in tells the whole app: the machinery below the accounts area starts and stops with it.

/** The realtime database knows the member: the per-user work starts. */
export const firebaseAuthSuccess = sessionAction(
  'AUTH_FIREBASE_SUCCESS',
  (userId: string | null) => ({
    userId,
  }),
)

/** Signing in with what the device holds has ended, one way or the other. */
export const initAuthComplete = sessionAction(
  'INIT_AUTH_COMPLETE',
  (err: unknown, userId: string | null, completedBy: string) => ({ err, userId, completedBy }),
)

export const requestLogout = sessionAction('REQUEST_LOGOUT', () => ({}))

/** The app model's own action: sign-in gives it the member's record, or null. */
export const assignUserToModel = Object.assign(
  (user: unknown) => ({
    type: assignUserToModel.TYPE,
    payload: { user: typeof user === 'object' ? user : null },
  }),
  { TYPE: '@@app-model/ASSIGN_USER' },
)
