import angular from 'angular'
import { injectPermissions } from './component-permissions'
import { buildPermissionsService } from './permissions-service'
import { buildMemberRoles } from './roles/member-roles'
import { buildPermissionsVersions } from './roles/permissions-versions'
import { buildRxPermissionsService } from './rx-permissions-service'

/** What the signed-in member may do. */
export const permissionsModule = angular
  .module('app.auth.permissions', ['domain', 'ngRedux'])
  .factory('$$memberRoles', buildMemberRoles)
  .factory('$permissionsVersions', buildPermissionsVersions)
  .factory('rxPermissionsService', buildRxPermissionsService)
  .factory('$permissions', buildPermissionsService)
  .run(injectPermissions).name
