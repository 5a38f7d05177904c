import angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'

/** What a member may do in one kind of record: the permissions that stand under their names. */
export class Role {
  constructor(readonly permissions?: unknown) {}

  hasPermission(name: string) {
    const { permissions } = this
    const isNamed =
      isRecord<Record<string, unknown>>(permissions) && Object.hasOwn(permissions, name)
    return isNamed && (permissions[name] || false)
  }
}

/** True when the two are the same. */
export const isRoleDataChanged = (a?: Role | null, b?: Role | null) =>
  a && b ? angular.equals(a.permissions, b.permissions) : !a && !b

/** The id of the role that a membership gives; one that is not in force gives none. */
export function roleIdOf(membership: unknown) {
  const { isActive, role } = (isRecord(membership) ? membership : {}) as {
    isActive?: boolean
    role?: { id?: string }
  }
  return isActive === false ? null : (role?.id ?? null)
}
