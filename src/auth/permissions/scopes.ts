/*
 * Describes the four kinds of record in which members have roles, so that other code can work on
 * any of them without a branch for each. An entry brings together where the records and their
 * roles are stored, how a record is judged locked, how its role becomes role data, and which rule
 * then decides. The permission service picks its entries by key and passes them on whole.
 */
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { isApprovableLocked, isCompletableLocked } from '~/projects/locks'
import { PROJECT_COLLECTION } from '~/projects/names'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import {
  assetTaskRoleData,
  orgRoleData,
  projectRoleData,
  type RoleData,
  type RolePart,
  taskRoleData,
} from './role-data'
import {
  type AclUpdatesCache,
  assetTaskAclUpdatesCache,
  orgAclUpdatesCache,
  projectAclUpdatesCache,
  taskAclUpdatesCache,
} from './roles/acl-updates'
import {
  hasAssetTaskPermission,
  hasOrgPermission,
  hasProjectPermission,
  hasTaskPermission,
  type PermissionRule,
} from './rules'

/**
 * Intersected below with the keys of RoleData, so a name that is missing there does not compile.
 */
type RoleName = 'orgRole' | 'projectRole' | 'taskRole' | 'assetTaskRole'

/** A kind of record in which members have roles. */
export interface Scope {
  /**
   * The collection of the records themselves, as opposed to that of their roles.
   */
  readonly collection: string
  /** Where the database says what its roles allow. */
  readonly rolesPath: string
  /** The cache of those roles. */
  readonly rolesCacheName: string
  /**
   * Each kind has its own cache, so equal ids in two collections cannot hide one another's
   * updates.
   */
  readonly aclCache: AclUpdatesCache
  /**
   * Looks only at the record, not at what encloses it.
   */
  readonly isLocked: (record: { status?: string }) => boolean
  readonly toRoleData: RolePart
  /**
   * Has to fit roleNames: the rule may consult any of the roles listed there, depending on which
   * records are private.
   */
  readonly rule: PermissionRule
  /** The roles that decide there. */
  readonly roleNames: readonly (RoleName & keyof RoleData)[]
}

/**
 * The lists of role names grow from the outside in: a project adds projectRole to orgRole, and an
 * asset's task ends with all four. The closing "satisfies" checks each entry against Scope while
 * "as const" keeps the exact keys and texts in the type.
 */
export const SCOPES = {
  organization: {
    collection: ORGANIZATION_COLLECTION,
    rolesPath: '_roles-meta',
    rolesCacheName: 'organizationRoles',
    aclCache: orgAclUpdatesCache,
    // An organization does not lock, whatever its status.
    isLocked: () => false,
    toRoleData: orgRoleData,
    rule: hasOrgPermission,
    roleNames: ['orgRole'],
  },
  project: {
    collection: PROJECT_COLLECTION,
    rolesPath: '_roles-projects-meta',
    rolesCacheName: 'projectRoles',
    aclCache: projectAclUpdatesCache,
    isLocked: isCompletableLocked,
    toRoleData: projectRoleData,
    rule: hasProjectPermission,
    roleNames: ['orgRole', 'projectRole'],
  },
  task: {
    collection: TASK_COLLECTION,
    rolesPath: '_roles-tasks-meta',
    rolesCacheName: 'taskRoles',
    aclCache: taskAclUpdatesCache,
    isLocked: isApprovableLocked,
    toRoleData: taskRoleData,
    rule: hasTaskPermission,
    roleNames: ['orgRole', 'projectRole', 'taskRole'],
  },
  assetTask: {
    collection: ASSET_TASK_COLLECTION,
    rolesPath: '_roles-asset-tasks-meta',
    rolesCacheName: 'assetTaskRoles',
    aclCache: assetTaskAclUpdatesCache,
    isLocked: isApprovableLocked,
    toRoleData: assetTaskRoleData,
    rule: hasAssetTaskPermission,
    roleNames: ['orgRole', 'projectRole', 'taskRole', 'assetTaskRole'],
  },
} as const satisfies Record<string, Scope>
