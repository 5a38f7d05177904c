import { readText } from '../input'
import { denied, invalid } from '../service-error'
import { isRole, isStronger, type Role } from './role-table'

export function readRole(role: unknown): Role {
  if (!isRole(role)) throw invalid(`There is no role "${readText(role)}".`)
  return role
}

interface RoleChange {
  /** Of the one who changes it. */
  own: Role | null
  from: Role | null
  to: Role | null
  /** How many owners there are before the change. */
  owners: number
}

/** Nobody gives or takes a role above their own, and one owner always stays. */
export function assertRoleChange({ own, from, to, owners }: RoleChange) {
  for (const role of [from, to]) if (role && isStronger(role, own)) throw denied()
  if (from === 'owner' && to !== 'owner' && owners === 1)
    throw invalid('Someone must stay the owner.')
}
