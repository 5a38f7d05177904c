import type angular from 'angular'

type PermissionCheck = (id: string, permission: string) => angular.IPromise<boolean>

/** Finds the record whose members are the people of an item: a private item, or its organization. */
type FindTarget = (id: string) => angular.IPromise<object>

/**
 * What the shared menus and pickers ask of `$permissions`. The service belongs to the accounts feature,
 * which adds its further operations here by declaration merging.
 */
export interface PermissionsService {
  checkOrganizationPermission: PermissionCheck
  checkProjectPermission: PermissionCheck
  checkTaskPermission: PermissionCheck
  checkAssetTaskPermission: PermissionCheck
  getTargetForProjectId: FindTarget
  getTargetForTaskId: FindTarget
  getTargetForAssetTaskId: FindTarget
}

declare module '~/platform/services' {
  interface Services {
    $permissions: PermissionsService
  }
}
