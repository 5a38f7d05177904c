import angular from 'angular'
import { INVITE_STATUS } from '~/organizations/invite-status'
import { OrganizationInviteAccessCodeDomainProvider } from './invite-access-code'
import { OrgMemberDomainProvider } from './org-member'
import { OrganizationDomainProvider } from './organization'
import { OrganizationInviteDomainProvider } from './organization-invite'
import { UserInviteDomainProvider } from './user-invite'

/** Organizations, their members and invitations. */
export const organizationRecordsModule = angular
  .module('app.organizations.records', ['domain'])
  .provider('OrganizationDomain', OrganizationDomainProvider)
  .provider('OrgMemberDomain', OrgMemberDomainProvider)
  .provider('OrganizationInviteDomain', OrganizationInviteDomainProvider)
  .provider('OrganizationInviteAccessCodeDomain', OrganizationInviteAccessCodeDomainProvider)
  .provider('UserInviteDomain', UserInviteDomainProvider)
  .constant('INVITE_STATUS', INVITE_STATUS).name
