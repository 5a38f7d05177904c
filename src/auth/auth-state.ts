import type { ReactReduxModalState } from '~/state/modals/modal-state'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { AuthModalMode } from './enums'
import type {
  AUTH_DATA_NAME,
  AUTH_MODAL_NAME,
  LOGIN_USER_NAME,
  REFRESH_USER_NAME,
  RESET_PASSWORD_NAME,
  SIGNUP_USER_NAME,
} from './names'

/** What the sign-in service tells of a member. It is kept as it came. */
export interface AuthProfile {
  email?: string
  identities?: { isSocial?: boolean }[]
  [field: string]: unknown
}

export interface AuthDataState {
  profile: AuthProfile | null
  /** The bearer token of the REST API. */
  apiToken: string | null
  /** What the realtime database signs in with. */
  firebaseToken: string | null
  isAuthenticated: boolean
  userId: string | null
  /** The last failure of the database's sign-in, or of a logout. */
  err: unknown
}

/** How the sign-in dialog opens. */
export interface AuthModalOptions {
  allowedModes?: AuthModalMode
  initialMode?: AuthModalMode
  showCloseButton?: boolean
}

export interface AuthState {
  [AUTH_DATA_NAME]: AuthDataState
  [AUTH_MODAL_NAME]: ReactReduxModalState & AuthModalOptions
  [LOGIN_USER_NAME]: ReduxRequestState
  [REFRESH_USER_NAME]: ReduxRequestState
  [RESET_PASSWORD_NAME]: ReduxRequestState
  [SIGNUP_USER_NAME]: ReduxRequestState
}

declare module '~/state/root-state' {
  interface RootState {
    auth: AuthState
  }
}
