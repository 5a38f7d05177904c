/*
 * Joins the state, requests and epics of signing in into the slice 'auth'. The parts work on each
 * other through actions: LoginEpics turns a requestSuccess of the log-in or sign-up into
 * lockSuccess and authFirebase, and a requestLogout leads by way of logoutSuccess or logoutError
 * to a fresh page.
 */
import { buildLogger } from '~/auth/logger'
import { getAuthDataState } from '~/auth/selectors'
import { defineSlice, ownPart } from '~/state/define-slice'
import { appInfoFactory, UserLogAppInfoEpics } from './app-info-epics'
import { authData } from './auth-data'
import { reactReduxModal } from './auth-modal'
import { onAuthFirebase } from './database-sign-in'
import { onSessionExpired } from './expired-session'
import { LoginEpics } from './login-epics'
import { LoginViewEpics } from './login-view-epics'
import { onLogoutSuccess, onLogoutUser } from './logout-epics'
import { onFormClosed, onStateGoPostAuth } from './post-auth-epics'
import {
  loginUserRequest,
  refreshUserRequest,
  resetPasswordRequest,
  signupUserRequest,
} from './requests'
import { onStateChangeError } from './route-errors'
import {
  onAuthError,
  onAuthSuccess,
  onInitAuth,
  onInitAuthComplete,
  onServerUnreachable,
} from './start-up-epics'
import { onTestTokenExpiration } from './token-expiry'

const logger = buildLogger('epics')

/**
 * The spreads keep the order in which each class lists its epics. In LoginEpics that order counts:
 * onSignInRefused has to hear of a success before onLoginUser starts what may fail at once.
 */
export const authSlice = defineSlice('auth', [
  ownPart(getAuthDataState, authData),
  reactReduxModal,
  loginUserRequest,
  refreshUserRequest,
  resetPasswordRequest,
  signupUserRequest,
  onAuthFirebase,
  onInitAuth,
  onInitAuthComplete,
  onAuthError,
  onServerUnreachable,
  onLogoutUser,
  onLogoutSuccess,
  onAuthSuccess,
  onTestTokenExpiration,
  onSessionExpired,
  onStateChangeError,
  ...new LoginEpics({ logger }).epics,
  ...new LoginViewEpics({ logger }).epics,
  onStateGoPostAuth,
  onFormClosed,
  ...new UserLogAppInfoEpics({ logger, requestFactory: appInfoFactory }).epics,
])
