import type { RootState } from '~/state/root-state'
import type { AuthDataState, AuthState } from './auth-state'
import {
  AUTH_DATA_NAME,
  AUTH_MODAL_NAME,
  LOGIN_USER_NAME,
  REFRESH_USER_NAME,
  RESET_PASSWORD_NAME,
  SIGNUP_USER_NAME,
} from './names'

const select =
  <Name extends keyof AuthState>(name: Name) =>
  ({ auth }: RootState) =>
    auth[name]

const selectData =
  <Name extends keyof AuthDataState>(name: Name) =>
  ({ auth }: RootState) =>
    auth[AUTH_DATA_NAME][name]

export const getAuthState = ({ auth }: RootState) => auth
export const getAuthDataState = select(AUTH_DATA_NAME)
export const getAuthModal = select(AUTH_MODAL_NAME)
export const getLoginUser = select(LOGIN_USER_NAME)
export const getRefreshUser = select(REFRESH_USER_NAME)
export const getResetPassword = select(RESET_PASSWORD_NAME)
export const getSignupUser = select(SIGNUP_USER_NAME)

/** The id of the member who is signed in, or whose session has run out on this page. */
export const getUserId = selectData('userId')
export const getIsAuthenticated = selectData('isAuthenticated')
export const getApiToken = selectData('apiToken')
export const getFirebaseToken = selectData('firebaseToken')
export const getAuthProfile = selectData('profile')
