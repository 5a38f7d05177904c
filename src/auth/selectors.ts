/*
 * Gives the rest of the app its read access to the auth state. The selectors build on one another:
 * from the root state to the auth slice, from there to one of its parts, and from the data part to
 * a single field.
 */
import type { ModalStateOf } from '~/state/modals/react-redux-modal'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { AuthDataState, AuthModalOptions } from './auth-state'

export const getAuthState = ({ auth }: RootState) => auth

const part = partsOf(getAuthState)

export const getAuthDataState = part<AuthDataState>('data')
export const getAuthModal = part<ModalStateOf<AuthModalOptions>>('authModal')
export const getLoginUser = part<ReduxRequestState>('loginUser')
export const getRefreshUser = part<ReduxRequestState>('refreshUser')
export const getResetPassword = part<ReduxRequestState>('resetPassword')
export const getSignupUser = part<ReduxRequestState>('signupUser')

/**
 * Takes the field name first and the state later, so each selector has the exact type of its own
 * field.
 */
const selectData =
  <Name extends keyof AuthDataState>(name: Name) =>
  (state: RootState) =>
    getAuthDataState(state)[name]

/** The id of the member who is signed in, or whose session has run out on this page. */
export const getUserId = selectData('userId')
/**
 * Turns false when the session expires, while the user id stays. A user id alone therefore does
 * not prove that somebody is signed in.
 */
export const getIsAuthenticated = selectData('isAuthenticated')
export const getApiToken = selectData('apiToken')
export const getFirebaseToken = selectData('firebaseToken')
export const getAuthProfile = selectData('profile')
