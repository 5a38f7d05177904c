import type { AuthModalMode } from './enums'

/** What the sign-in service tells of a member. It is kept as it came. */
export interface AuthProfile {
  email?: string
  identities?: { isSocial?: boolean }[]
  [field: string]: unknown
}

export interface AuthDataState {
  profile: AuthProfile | null
  /** The bearer token of the REST API. */
  apiToken: string | null
  /** What the realtime database signs in with. */
  firebaseToken: string | null
  isAuthenticated: boolean
  userId: string | null
  /** The last failure of the database's sign-in, or of a logout. */
  err: unknown
}

/** How the sign-in dialog opens. */
export interface AuthModalOptions {
  allowedModes?: AuthModalMode
  initialMode?: AuthModalMode
  showCloseButton?: boolean
}

declare module '~/state/root-state' {
  interface RootState {
    auth: object
  }
}
