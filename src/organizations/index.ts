import angular from 'angular'
import { OrgMemberDomainProvider } from './domain/org-member'
import { OrganizationDomainProvider } from './domain/organization'

export const organizationsModule = angular
  .module('app.organizations', ['domain'])
  .provider('OrganizationDomain', OrganizationDomainProvider)
  .provider('OrgMemberDomain', OrgMemberDomainProvider).name
