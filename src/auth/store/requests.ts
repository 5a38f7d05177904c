/*
 * Defines the four requests of the sign-in: log-in, sign-up, token refresh and password reset.
 * Each takes the payload of its sendRequest action, shapes the body in buildRequest and keeps its
 * progress in its own part of the auth state. LoginEpics listens for the success of the first
 * three and passes the tokens on.
 */
import { requestLogout } from '~/auth/actions'
import type { AuthProfile } from '~/auth/auth-state'
import { buildLogger } from '~/auth/logger'
import { getLoginUser, getRefreshUser, getResetPassword, getSignupUser } from '~/auth/selectors'
import { isPhoneBuild } from '~/core-utilities/build-target'
import type { ReduxAction } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { ReduxRequest, type ReduxRequestState } from '~/state/requests/redux-request'
import type { RequestFailure } from '~/state/requests/request-actions'
import { getSuccessOnlyResponseStatus } from '~/state/requests/response-status'
import { getErrorCode } from './error-code'
import { buildSignInFactory } from './sign-in-factory'

/**
 * Log-in and refresh share this path; grantType in the body tells them apart.
 */
const TOKEN_PATH = '/auth/token'

/** What a log-in and a sign-up are answered with. */
export interface AuthTokenResponse {
  /**
   * Missing from the answer to a refresh, which does not ask for it.
   */
  profile: AuthProfile
  /** For the REST API. */
  idToken: string
  /**
   * Asked for through the scope offline_access, which getScope adds on a phone.
   */
  refreshToken?: string
  /** For the realtime database. */
  firebaseToken: string
}

export interface Credentials {
  email?: string
  password?: string
}

/**
 * Goes to the server whole, as the profile of the sign-up and with the password in it, so a field
 * added here is sent too.
 */
export interface NewMember extends Credentials {
  firstName?: string
  lastName?: string
  displayName: string
  acceptTosAndPrivacy: boolean
}

/** Only a phone stays signed in for longer than its token lives. */
const getScope = () => (isPhoneBuild() ? 'openid offline_access' : 'openid')

/**
 * The 3500 ms are how long a failed request keeps its error before it returns to PENDING with err
 * null.
 */
const baseReduxRequestOptions = {
  getResponseStatus: getSuccessOnlyResponseStatus,
  autoReset: 3500,
  logger: buildLogger('requests'),
}

export const buildLoginUserAjaxFactory = <Request>(options = BASE_REDUX_LIST_OPTIONS) =>
  buildSignInFactory<Request>(TOKEN_PATH, options)

/** The form shows a message in place of the error. */
const requestErrorReducer = (
  state: ReduxRequestState,
  action: ReduxAction<RequestFailure>,
): ReduxRequestState => {
  // The error may be missing, or its response null, as when no answer came. Both end as an empty
  // object, so getErrorCode is given an object in each case.
  const { response } = (action.payload.err ?? {}) as { response?: object | null }
  return { ...state, err: getErrorCode(response || {}) }
}

export const loginUserRequest = new ReduxRequest<Credentials, object>({
  ...baseReduxRequestOptions,
  ...getLoginUser,
  buildRequest: (_state, { email, password }) => ({
    grantType: 'password',
    include: ['profile', 'firebaseToken'],
    username: email,
    password,
    scope: getScope(),
  }),
  requestFactory: buildLoginUserAjaxFactory(),
  requestErrorReducer,
})

export const signupUserRequest = new ReduxRequest<NewMember, object>({
  ...baseReduxRequestOptions,
  ...getSignupUser,
  buildRequest: (_state, profile) => ({
    include: ['profile', 'firebaseToken'],
    profile,
    scope: getScope(),
  }),
  requestFactory: buildSignInFactory('/auth/signup'),
})

/**
 * Asks for no profile, because onRefreshUser reads just idToken and firebaseToken. An answer
 * without an idToken counts as a failure there, and the stored refresh token is removed.
 */
export const refreshUserRequest = new ReduxRequest<{ refreshToken: string }, object>({
  ...baseReduxRequestOptions,
  ...getRefreshUser,
  buildRequest: (_state, { refreshToken }) => ({
    grantType: 'refreshToken',
    include: ['firebaseToken'],
    refreshToken,
  }),
  requestFactory: buildLoginUserAjaxFactory(),
  // An answer that comes later would sign the member in again, in place of whoever has come since.
  resetActions: [
    requestLogout,
    loginUserRequest.actions.sendRequest,
    signupUserRequest.actions.sendRequest,
  ],
})

export const resetPasswordRequest = new ReduxRequest<Pick<Credentials, 'email'>>({
  ...baseReduxRequestOptions,
  ...getResetPassword,
  // The payload is the body as it stands, so whoever dispatches this must put nothing but the
  // email in it.
  buildRequest: (_state, payload) => payload,
  requestFactory: buildSignInFactory('/auth/reset-password'),
})
