import type { RouteParams } from '~/platform/router-store'
import { defineAction, makeActionCreator } from '~/state/action'
import type { AuthProfile } from './auth-state'

export {
  firebaseAuthSuccess,
  initAuthComplete,
  requestLogout,
  sessionExpired,
} from '~/state/session-actions'

const PREFIX = '@@auth'

/** What a log-in or sign-up brought. Only the phone build has a refresh token. */
interface SignInResult {
  profile: AuthProfile | null
  /** For the REST API. */
  token: string
  refreshToken?: string | null
}

/** Signs in with what the device holds. */
export const initAuth = makeActionCreator(PREFIX, 'INIT_AUTH')
export const hydrateProfile = makeActionCreator<{ profile: AuthProfile }>(PREFIX, 'HYDRATE_PROFILE')

/** Remembers where the member goes once they have signed in. */
export const stateGoPostAuth = defineAction(
  `${PREFIX}/STATE_GO_POST_AUTH`,
  (toState: string, toParams?: RouteParams, userId?: string | null) => ({
    toState,
    toParams,
    userId,
  }),
)

export const authFirebase = defineAction(`${PREFIX}/AUTH_FIREBASE`, (token: string) => ({ token }))
export const firebaseAuthError = defineAction(`${PREFIX}/AUTH_FIREBASE_ERROR`, (err: unknown) => ({
  err,
}))
export const lockSuccess = defineAction(`${PREFIX}/LOCK_SUCCESS`, (result: SignInResult) => result)
export const tokenRefreshed = defineAction(
  `${PREFIX}/TOKEN_REFRESHED`,
  (payload: { token: string }) => payload,
)

export const logoutSuccess = defineAction(`${PREFIX}/LOGOUT_SUCCESS`, () => ({}))
export const logoutError = defineAction(`${PREFIX}/LOGOUT_ERROR`, (err: unknown) => ({ err }))
