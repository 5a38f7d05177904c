/*
 * Holds the profile, the tokens and the sign-in status, which fill up step by step as a sign-in
 * proceeds. Each case copies the state and replaces only its own fields. Tokens alone do not make
 * a member authenticated: that takes `firebaseAuthSuccess`, which also brings the user id.
 */
import {
  authFirebase,
  firebaseAuthError,
  firebaseAuthSuccess,
  hydrateProfile,
  lockSuccess,
  logoutError,
  sessionExpired,
  tokenRefreshed,
} from '~/auth/actions'
import type { AuthDataState } from '~/auth/auth-state'
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'

const INITIAL_STATE: AuthDataState = {
  profile: null,
  apiToken: null,
  firebaseToken: null,
  isAuthenticated: false,
  userId: null,
  err: null,
}

/**
 * An error stays in the state until the next `authFirebase` clears it, as no other case resets
 * `err`. The two error cases leave tokens and `isAuthenticated` untouched.
 */
const reduce = reduceCases<AuthDataState>([
  on(hydrateProfile, (state, { profile }) => ({ ...state, profile })),
  on(lockSuccess, (state, { profile, token }) => ({ ...state, profile, apiToken: token })),
  on(tokenRefreshed, (state, { token }) => ({ ...state, apiToken: token })),
  on(authFirebase, (state, { token }) => ({ ...state, firebaseToken: token, err: null })),
  on(firebaseAuthSuccess, (state, { userId }) => ({ ...state, userId, isAuthenticated: true })),
  on(firebaseAuthError, (state, { err }) => ({ ...state, err })),
  on(logoutError, (state, { err }) => ({ ...state, err })),
  // Whose work still waits to be sent stays known.
  on(sessionExpired, (state) => ({
    ...state,
    apiToken: null,
    firebaseToken: null,
    isAuthenticated: false,
  })),
])

/** What the app knows of the member; the sign-in epics do the work that leads here. */
export const authData = (state: AuthDataState = INITIAL_STATE, action: ReduxAction) =>
  reduce(state, action)
