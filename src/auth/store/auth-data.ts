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

const INITIAL_STATE: AuthDataState = {
  profile: null,
  apiToken: null,
  firebaseToken: null,
  isAuthenticated: false,
  userId: null,
  err: null,
}

type Creator = (...given: never[]) => { payload: unknown }

const on = <Source extends Creator & { TYPE: string }>(
  { TYPE }: Source,
  change: (payload: ReturnType<Source>['payload']) => Partial<AuthDataState>,
) => [TYPE, change as (payload: unknown) => Partial<AuthDataState>] as const

const CHANGES = new Map([
  on(hydrateProfile, ({ profile }) => ({ profile })),
  on(lockSuccess, ({ profile, token }) => ({ profile, apiToken: token })),
  on(tokenRefreshed, ({ token }) => ({ apiToken: token })),
  on(authFirebase, ({ token }) => ({ firebaseToken: token, err: null })),
  on(firebaseAuthSuccess, ({ userId }) => ({ userId, isAuthenticated: true })),
  on(firebaseAuthError, ({ err }) => ({ err })),
  on(logoutError, ({ err }) => ({ err })),
  // Whose work still waits to be sent stays known.
  on(sessionExpired, () => ({ apiToken: null, firebaseToken: null, isAuthenticated: false })),
])

/** What the app knows of the member; the sign-in epics do the work that leads here. */
export const authData = (
  state: AuthDataState = INITIAL_STATE,
  { type, payload }: ReduxAction,
): AuthDataState => {
  const change = CHANGES.get(type)
  return change ? { ...state, ...change(payload) } : state
}
