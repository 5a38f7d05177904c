import angular from 'angular'
import { componentDirective } from '~/platform/component-bridge'
import { buildRoleChanges } from './role-changes'
import { RoleSelect } from './role-select'
import './role-row.css'

/** For all screens on which members get other roles: `<role-select>`, and `$roleChanges`. */
export const roleEditingModule = angular
  .module('app.auth.role-editing', [])
  .factory('$roleChanges', buildRoleChanges)
  .directive(
    'roleSelect',
    componentDirective(RoleSelect, ['roleId', 'isSaving', 'readOnly', 'bindParam', 'onSelect']),
  ).name
