import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { OrganizationInviteAccessCodeDomainProvider } from './domain/invite-access-code'
import { OrgMemberDomainProvider } from './domain/org-member'
import { OrganizationDomainProvider } from './domain/organization'
import { OrganizationInviteDomainProvider } from './domain/organization-invite'
import { UserInviteDomainProvider } from './domain/user-invite'
import { INVITE_STATUS } from './invite-status'
import { epics, org } from './store'

export const organizationsModule = angular
  .module('app.organizations', ['domain'])
  .provider('OrganizationDomain', OrganizationDomainProvider)
  .provider('OrgMemberDomain', OrgMemberDomainProvider)
  .provider('OrganizationInviteDomain', OrganizationInviteDomainProvider)
  .provider('OrganizationInviteAccessCodeDomain', OrganizationInviteAccessCodeDomainProvider)
  .provider('UserInviteDomain', UserInviteDomainProvider)
  .constant('INVITE_STATUS', INVITE_STATUS).name

export const organizationsFeature = defineFeature({
  module: organizationsModule,
  epics,
  reducers: { org },
})
