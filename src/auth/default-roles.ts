const ROLE_COLLECTION = '_roles'

const ROLES = { OWNER: 'owner', ADMIN: 'admin', POWER_USER: 'power_user', USER: 'user' } as const

export type DefaultRole = (typeof ROLES)[keyof typeof ROLES]

/** The built-in roles by their ids, those with the most rights first. */
export const DEFAULT_ROLES = {
  ...ROLES,
  toList: (): DefaultRole[] => Object.values(ROLES),
  toLinksList: () => Object.values(ROLES).map((id) => ({ id, collection: ROLE_COLLECTION })),
} as const

declare module '~/platform/services' {
  interface Services {
    DEFAULT_ROLES: typeof DEFAULT_ROLES
  }
}
