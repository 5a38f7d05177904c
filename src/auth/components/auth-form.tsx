/*
 * Keeps the mode and the typed values, and decides whether and where they are sent. The mode picks
 * one entry of a table that pairs a request's state with the call that starts it; the view gets
 * that state and reports back through callbacks. A submit passes only if the values are valid for
 * the mode and its request is neither running nor done.
 */
import { type CSSProperties, type SyntheticEvent, useState } from 'react'
import type { AuthModalMode } from '~/auth/enums'
import type { Credentials, NewMember } from '~/auth/store/requests'
import { ButtonState } from '~/core-components/enums'
import {
  type AuthFormValues,
  isValid,
  toFormMode,
  toLogin,
  toReset,
  toSignup,
} from './auth-form-model'
import { AuthFormView } from './auth-form-view'

/** What the page or the dialog around the form decides. */
export interface AuthFormProps {
  className?: string
  allowedModes?: AuthModalMode
  initialMode?: AuthModalMode
  showCloseButton?: boolean
  isModal?: boolean
  onCancel?(): void
}

export interface AuthFormSupply {
  loginUserMode: ButtonState
  signupUserMode: ButtonState
  resetPasswordMode: ButtonState
  /** A message key. */
  loginUserErrorCode?: string | null
  signupFailure?: unknown
  /** Room for the phone's keyboard. */
  keyboardStyle?: CSSProperties
  onLogin(credentials: Credentials): void
  onSignup(member: NewMember): void
  onResetPassword(credentials: Credentials): void
}

/** One form to log in, to sign up and to ask for a new password. */
export function AuthFormComponent({
  initialMode,
  loginUserMode,
  signupUserMode,
  resetPasswordMode,
  loginUserErrorCode,
  onLogin,
  onSignup,
  onResetPassword,
  onCancel,
  ...look
}: AuthFormProps & AuthFormSupply) {
  // The initial mode is read on the first render only; a later change of the prop doesn't move the
  // form.
  const [mode, setMode] = useState(() => toFormMode(initialMode))
  // One set of values serves all modes, so an address typed to log in is still there when asking
  // for a new password.
  const [values, setValues] = useState<AuthFormValues>({ acceptTosAndPrivacy: false })

  const forms = {
    LOGIN: { buttonMode: loginUserMode, send: () => onLogin(toLogin(values)) },
    SIGNUP: { buttonMode: signupUserMode, send: () => onSignup(toSignup(values)) },
    FORGOT_PASSWORD: {
      buttonMode: resetPasswordMode,
      // Sends the email alone, even if a password has been typed.
      send: () => onResetPassword(toReset(values)),
    },
  }
  const { buttonMode, send } = forms[mode]
  const canSend = isValid(mode, values)
  const isDone = buttonMode === ButtonState.WORKING || buttonMode === ButtonState.SUCCESS

  const submit = (event: SyntheticEvent) => {
    // Done even when nothing is sent, since otherwise the browser would submit the form itself and
    // load a page.
    event.preventDefault()
    event.stopPropagation()
    if (canSend && !isDone) send()
  }

  return (
    <AuthFormView
      {...look}
      mode={mode}
      values={values}
      buttonMode={buttonMode}
      canSend={canSend}
      errorCode={loginUserErrorCode}
      onChangeMode={setMode}
      onChange={(change) => setValues((current) => ({ ...current, ...change }))}
      onSubmit={submit}
      onClose={(event) => {
        // Keeps the click from handlers around the form; onCancel is optional and gets no event.
        event.stopPropagation()
        onCancel?.()
      }}
    />
  )
}
