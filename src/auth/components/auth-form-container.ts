/*
 * Connects the sign-in form to the store. Selected state, the network, the keyboard's height and
 * the owner's props are combined into one set of props, and the form's three operations go back as
 * dispatched requests. For the log-in message, being offline outranks a failed try, which outranks
 * an expired session.
 */
import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { getUser } from '~/app/model/selectors'
import {
  getAuthDataState,
  getIsAuthenticated,
  getLoginUser,
  getResetPassword,
  getSignupUser,
  getUserId,
} from '~/auth/selectors'
import { loginUserRequest, resetPasswordRequest, signupUserRequest } from '~/auth/store/requests'
import { watchKeyboardHeight } from '~/core-utilities/keyboard-height'
import { unstoredReason$ } from '~/core-utilities/storage'
import { fuse } from '~/state/components/fuse'
import { ButtonState, requestToButtonState } from '~/state/requests/button-state'
import type { ReduxRequestState } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import { getOnline$ } from '~/state/server/online-stream'
import { getWaitingText } from '~/state/unsent/waiting-text'
import { AuthFormComponent, type AuthFormProps, type AuthFormSupply } from './auth-form'

/**
 * A height of 300 gives a padding of `300px`. Zero gives no style at all.
 */
export const getKeyboardStyle = (keyboardHeight: number) =>
  keyboardHeight ? { paddingBottom: `${keyboardHeight}px` } : undefined

const OFFLINE = 'auth.login.offline.message'
/**
 * Also a marker: the stream below recognizes it and puts the waiting text in its place.
 */
const EXPIRED = 'auth.login.expired.message'

/** The failure of the last try, or why somebody who was at work is asked to log in. */
const getMessage = (state: RootState) => {
  // A user id that remains without a valid sign-in tells an expired session from a first visit.
  const hasExpired = Boolean(getUserId(state)) && !getIsAuthenticated(state)
  return (getLoginUser(state).err as string | null) ?? (hasExpired ? EXPIRED : null)
}

/** The server knows the member, but the app still waits for the database: a while on a slow network. */
const isSigningIn = (state: RootState) => {
  // With a token and `isAuthenticated` but no user record in the model yet, this is still true. An
  // error ends the wait, or the button would stay busy after a failure.
  const { firebaseToken, isAuthenticated, err } = getAuthDataState(state)
  return Boolean(firebaseToken) && !err && !(isAuthenticated && getUser(state))
}

/**
 * Once the request itself is back at its start, the button goes on working until the sign-in is
 * through. Other button states pass unchanged.
 */
const getSignInButton = (state: RootState, request: ReduxRequestState) => {
  const button = requestToButtonState(request)
  return button === ButtonState.START && isSigningIn(state) ? ButtonState.WORKING : button
}

/** Supplies the form with how its requests go, and sends them. */
export const AuthForm = fuse<AuthFormProps, AuthFormProps & AuthFormSupply>(
  (state$: Observable<RootState>, dispatch) => {
    // Repeated values are dropped by identity, so unrelated changes in the store don't redraw the
    // form.
    const select = <Value>(getValue: (state: RootState) => Value) =>
      state$.pipe(map(getValue), distinctUntilChanged())

    // Built once, outside the stream, so the handlers stay the same functions from one emission to
    // the next.
    const operations = {
      onLogin: (model) => dispatch(loginUserRequest.actions.sendRequest(model)),
      onSignup: (model) => dispatch(signupUserRequest.actions.sendRequest(model)),
      onResetPassword: (model) => dispatch(resetPasswordRequest.actions.sendRequest(model)),
    } satisfies Partial<AuthFormSupply>

    // The form gets nothing until each source has emitted once. The value of `unstoredReason$` is
    // ignored: its emission is only the cue to read the waiting text again.
    return (props$) =>
      combineLatest({
        props: props$,
        loginUserMode: select((state) => getSignInButton(state, getLoginUser(state))),
        signupUserMode: select((state) => getSignInButton(state, getSignupUser(state))),
        resetPasswordMode: select((state) => requestToButtonState(getResetPassword(state))),
        signupFailure: select((state) => getSignupUser(state).err),
        message: select(getMessage),
        isOnline: getOnline$(),
        expired: unstoredReason$.pipe(map(() => getWaitingText('session'))),
        keyboardHeight: watchKeyboardHeight(),
      }).pipe(
        map(({ props, message, isOnline, expired, keyboardHeight, ...stands }) => {
          // What remains in `stands` already bears the form's prop names, and it is spread after
          // `props` so that the store wins over the owner.
          const reason = message === EXPIRED ? expired : message
          return {
            ...props,
            ...stands,
            ...operations,
            loginUserErrorCode: isOnline ? reason : OFFLINE,
            keyboardStyle: getKeyboardStyle(keyboardHeight),
          }
        }),
      )
  },
)(AuthFormComponent)
