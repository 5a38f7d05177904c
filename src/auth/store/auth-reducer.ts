/*
 * Assembles the auth slice from the sign-in data, the dialog and the four requests, each with a
 * reducer of its own.
 */
import type { AuthState } from '~/auth/auth-state'
import {
  AUTH_DATA_NAME,
  AUTH_MODAL_NAME,
  LOGIN_USER_NAME,
  REFRESH_USER_NAME,
  RESET_PASSWORD_NAME,
  SIGNUP_USER_NAME,
} from '~/auth/names'
import { combineSlices } from '~/state/slices'
import { authData } from './auth-data'
import { reactReduxModal } from './auth-modal'
import {
  loginUserRequest,
  refreshUserRequest,
  resetPasswordRequest,
  signupUserRequest,
} from './requests'

/**
 * The keys have to agree with the part names that the auth selectors ask for, or those selectors
 * would miss their part.
 */
export const auth = combineSlices<AuthState>({
  [AUTH_DATA_NAME]: authData,
  [AUTH_MODAL_NAME]: reactReduxModal.reducers.reducer,
  [LOGIN_USER_NAME]: loginUserRequest.reducers.reducer,
  [REFRESH_USER_NAME]: refreshUserRequest.reducers.reducer,
  [RESET_PASSWORD_NAME]: resetPasswordRequest.reducers.reducer,
  [SIGNUP_USER_NAME]: signupUserRequest.reducers.reducer,
})
