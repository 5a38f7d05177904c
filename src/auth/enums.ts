/** What the sign-in form shows, or which of it a dialog allows. */
export const AuthModalMode = {
  LOGIN_AND_SIGNUP: 'LOGIN_AND_SIGNUP',
  LOGIN: 'LOGIN',
  SIGNUP: 'SIGNUP',
  FORGOT_PASSWORD: 'FORGOT_PASSWORD',
} as const

export type AuthModalMode = keyof typeof AuthModalMode

/** How the invitation stands that a link leads to, for someone who is not signed in. */
export const InviteLoginStatuses = {
  NO_CODE: 'NO_CODE',
  LOADING: 'LOADING',
  EXPIRED_CODE: 'EXPIRED_CODE',
  REQUESTING_CODE: 'REQUESTING_CODE',
  REQUESTING_CODE_SUCCESS: 'REQUESTING_CODE_SUCCESS',
  REQUESTING_CODE_ERROR: 'REQUESTING_CODE_ERROR',
  NO_INVITE: 'NO_INVITE',
  VALID_CODE_NEED_AUTH: 'VALID_CODE_NEED_AUTH',
  VALID_CODE_HAVE_AUTH: 'VALID_CODE_HAVE_AUTH',
  ERROR: 'ERROR',
} as const

export type InviteLoginStatus = keyof typeof InviteLoginStatuses
