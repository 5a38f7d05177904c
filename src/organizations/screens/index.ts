/*
 * Gathers what the member management page needs into one AngularJS module: its controller, a
 * header component wrapped as a directive, and the modules they depend on. The page's template is
 * exported beside it as raw text.
 */
import angular from 'angular'
import { roleEditingModule } from '~/auth/access/role-editing'
import { csvEntryModule } from '~/core-components/entry/csv/csv-entry'
import { componentDirective } from '~/platform/component-bridge'
import { OrganizationViewMembersHeader } from './members-header'
import { MembersManageController } from './members-manage-controller'

export { default as membersManagePage } from './members-manage.html?raw'

/**
 * Holds the module's name, not the module, because the chain ends in name.
 */
export const screens = angular
  .module('app.organizations.screens', [roleEditingModule, csvEntryModule])
  .controller('MembersManageController', MembersManageController)
  .directive(
    'organizationViewMembersHeader',
    componentDirective(OrganizationViewMembersHeader, [
      'className',
      'onGoBack',
      'onClickCreate',
      'onClickOptions',
    ]),
  ).name
