import { AuthModalMode } from '~/auth/enums'
import type { Credentials, NewMember } from '~/auth/store/requests'

export type FormMode = Exclude<AuthModalMode, 'LOGIN_AND_SIGNUP'>

/** What has been typed so far. A field that was never touched is absent. */
export interface AuthFormValues extends Credentials {
  passwordConfirm?: string
  firstName?: string
  lastName?: string
  acceptTosAndPrivacy: boolean
}

export const getDisplayName = ({ firstName = '', lastName = '' }: AuthFormValues) =>
  `${firstName} ${lastName}`

/** Whether the form can be sent. Lengths are the server's to judge; the fields only warn of them. */
const VALID: Record<FormMode, (values: AuthFormValues) => boolean> = {
  LOGIN: () => true,
  FORGOT_PASSWORD: ({ email }) => Boolean(email),
  SIGNUP: ({ email, password, passwordConfirm, firstName, lastName, acceptTosAndPrivacy }) =>
    Boolean(email && password && firstName && lastName) &&
    password === passwordConfirm &&
    acceptTosAndPrivacy,
}

export const isValid = (mode: FormMode, values: AuthFormValues) => VALID[mode](values)

export const toLogin = ({ email, password }: AuthFormValues): Credentials => ({ email, password })

export const toSignup = (values: AuthFormValues): NewMember => {
  const { email, password, firstName, lastName, acceptTosAndPrivacy } = values
  const displayName = getDisplayName(values)
  return { email, password, firstName, lastName, displayName, acceptTosAndPrivacy }
}

export const toReset = ({ email }: AuthFormValues): Credentials => ({ email })

/** A form that allows both begins with logging in. */
export const toFormMode = (mode: AuthModalMode = AuthModalMode.LOGIN): FormMode =>
  mode === AuthModalMode.LOGIN_AND_SIGNUP ? AuthModalMode.LOGIN : mode
