import type { RouteParams } from '~/platform/router-store'
import { makeActionCreator } from '~/state/action-creators'
import { sessionAction } from '~/state/session-actions'
import type { AuthProfile } from './auth-state'
import { AUTH_DATA_PREFIX } from './names'

export { firebaseAuthSuccess, initAuthComplete, requestLogout } from '~/state/session-actions'

/** What a log-in or sign-up brought. Only the phone build has a refresh token. */
export interface SignInResult {
  profile: AuthProfile | null
  /** For the REST API. */
  token: string
  refreshToken?: string | null
}

/** Signs in with what the device holds. */
export const initAuth = makeActionCreator(AUTH_DATA_PREFIX, 'INIT_AUTH')
export const hydrateProfile = makeActionCreator<{ profile: AuthProfile }>(
  AUTH_DATA_PREFIX,
  'HYDRATE_PROFILE',
)

/** Remembers where the member goes once they have signed in. */
export const stateGoPostAuth = sessionAction(
  'STATE_GO_POST_AUTH',
  (toState: string, toParams?: RouteParams) => ({ toState, toParams }),
)

export const authFirebase = sessionAction('AUTH_FIREBASE', (token: string) => ({ token }))
export const firebaseAuthError = sessionAction('AUTH_FIREBASE_ERROR', (err: unknown) => ({ err }))
export const lockSuccess = sessionAction('LOCK_SUCCESS', (result: SignInResult) => result)
export const tokenRefreshed = sessionAction(
  'TOKEN_REFRESHED',
  (payload: { token: string }) => payload,
)

/**
 * The tokens have run out, unasked. Unlike a logout it leaves the device and all that still waits to
 * be sent as they are: the same member goes on after signing in again.
 */
export const sessionExpired = sessionAction('SESSION_EXPIRED', () => ({}))

export const logoutSuccess = sessionAction('LOGOUT_SUCCESS', () => ({}))
export const logoutError = sessionAction('LOGOUT_ERROR', (err: unknown) => ({ err }))
