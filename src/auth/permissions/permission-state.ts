import { NOT_KNOWN, type RoleData } from './role-data'
import { calculatePermissions, type ViewActions } from './rules'
import type { Scope } from './scopes'

/** What a screen takes over to know what it may offer. Until the rights are known it offers nothing. */
export interface PermissionState<Action extends string = string> {
  roleData?: RoleData
  orgRole?: RoleData['orgRole']
  projectRole?: RoleData['projectRole']
  taskRole?: RoleData['taskRole']
  assetTaskRole?: RoleData['assetTaskRole']
  permissions: Partial<Record<Action, boolean>>
  hasPermission(name: string): boolean
}

/** Whoever sends something on the strength of the rights waits for that. */
export const areRightsKnown = ({ roleData }: PermissionState) =>
  roleData !== undefined && roleData !== NOT_KNOWN

export const initialState = (): PermissionState => ({ permissions: {}, hasPermission: () => false })

export function buildState<Action extends string>(
  { rule, roleNames }: Scope,
  actions: ViewActions<Action>,
  roleData: RoleData,
): PermissionState<Action> {
  return {
    roleData,
    ...Object.fromEntries(roleNames.map((name) => [name, roleData[name]])),
    permissions: roleData === NOT_KNOWN ? {} : calculatePermissions(actions, roleData, rule),
    hasPermission: (name) => rule(roleData, name),
  }
}
