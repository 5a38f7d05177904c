/** What the sign-in form shows, or which of it a dialog allows. */
export const AuthModalMode = {
  LOGIN_AND_SIGNUP: 'LOGIN_AND_SIGNUP',
  LOGIN: 'LOGIN',
  SIGNUP: 'SIGNUP',
  FORGOT_PASSWORD: 'FORGOT_PASSWORD',
} as const

export type AuthModalMode = keyof typeof AuthModalMode
