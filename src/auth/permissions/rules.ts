import type { RoleData } from './role-data'
import type { Role } from './roles/role'

/** Decides whether the roles of a record grant a permission. */
export type PermissionRule = (roleData: RoleData, name: string) => boolean

const grants = (role: Role | null | undefined, name: string) => Boolean(role?.hasPermission(name))

// In a private record only the member's role there counts. Without one, nothing wider takes its place.

export const hasOrgPermission: PermissionRule = ({ orgRole }, name) => grants(orgRole, name)

export const hasProjectPermission: PermissionRule = (roleData, name) =>
  roleData.projectIsPrivate ? grants(roleData.projectRole, name) : hasOrgPermission(roleData, name)

export const hasTaskPermission: PermissionRule = (roleData, name) =>
  roleData.taskIsPrivate ? grants(roleData.taskRole, name) : hasProjectPermission(roleData, name)

/** The privacy of the template's task goes before that of the asset's own. */
export const hasAssetTaskPermission: PermissionRule = (roleData, name) => {
  if (roleData.taskIsPrivate) return grants(roleData.taskRole, name)
  if (roleData.assetTaskIsPrivate) return grants(roleData.assetTaskRole, name)
  return hasProjectPermission(roleData, name)
}

/** What a screen offers, each with the permission that it needs or with a function that names it. */
export type ViewActions<Action extends string = string> = Record<
  Action,
  string | (() => string) | null | undefined
>

/** Which of a screen's actions are allowed; those without a permission are left out. */
export function calculatePermissions<Action extends string>(
  actions: ViewActions<Action>,
  roleData: RoleData,
  rule: PermissionRule,
) {
  const permissions: Partial<Record<Action, boolean>> = {}
  for (const action of Object.keys(actions) as Action[]) {
    const given = actions[action]
    const name = typeof given === 'function' ? given() : given
    if (typeof name === 'string') permissions[action] = rule(roleData, name)
  }
  return permissions
}
