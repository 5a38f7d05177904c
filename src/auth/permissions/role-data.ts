import angular from 'angular'
import type { LockFlags } from '~/projects/locks'
import type { Role } from './roles/role'

/** All that decides what the member may do with one record. What is absent counts as false, or as no role. */
export interface RoleData extends LockFlags {
  orgRole?: Role | null
  projectRole?: Role | null
  projectIsPrivate?: boolean
  /** For an asset's task this and the next speak of the template's task that it was made from. */
  taskRole?: Role | null
  taskIsPrivate?: boolean
  assetTaskRole?: Role | null
  assetTaskIsPrivate?: boolean
}

/** Gives the part of the role data that one record brings. */
export type RolePart = (role?: Role | null, isPrivate?: boolean, isLocked?: boolean) => RoleData

export const orgRoleData: RolePart = (orgRole) => ({ orgRole })
export const projectRoleData: RolePart = (projectRole, projectIsPrivate, projectIsLocked) => ({
  projectRole,
  projectIsPrivate,
  projectIsLocked,
})
/** An asset in a project has neither roles nor privacy of its own. */
export const assetProjectRoleData: RolePart = (_role, _isPrivate, assetProjectIsLocked) => ({
  assetProjectIsLocked,
})
export const taskRoleData: RolePart = (taskRole, taskIsPrivate, taskIsLocked) => ({
  taskRole,
  taskIsPrivate,
  taskIsLocked,
})
export const assetTaskRoleData: RolePart = (
  assetTaskRole,
  assetTaskIsPrivate,
  assetTaskIsLocked,
) => ({ assetTaskRole, assetTaskIsPrivate, assetTaskIsLocked })

/** Stands for the time until the roles in a record are known: nothing can be offered yet. */
export const NOT_KNOWN: RoleData = {}

/** Later parts win. */
export const mergeRoleData = (parts: RoleData[]): RoleData =>
  parts.includes(NOT_KNOWN) ? NOT_KNOWN : Object.assign({}, ...parts)

/** True when the two are the same. */
export const isCompositeRoleDataChange = (a: RoleData, b: RoleData) =>
  (a === NOT_KNOWN) === (b === NOT_KNOWN) && angular.equals(a, b)
