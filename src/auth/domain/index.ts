import angular from 'angular'
import { ApiKeysDomainProvider } from './api-keys'
import {
  ApplicationPermissionDomainProvider,
  buildApplicationPermissionsService,
} from './application-permission'
import { PermissionDomainProvider, RoleDomainProvider } from './role'
import { UserDomainProvider } from './user'
import {
  UserConversationMetricsDomainProvider,
  UserFileRequirementMetricsDomainProvider,
  UserProjectMetricsDomainProvider,
  UserTaskMetricsDomainProvider,
} from './user-metrics'
import { UserPreferenceDomainProvider } from './user-preference'

/** The record classes of accounts. */
export const accountRecordsModule = angular
  .module('app.auth.records', ['domain'])
  .provider('UserDomain', UserDomainProvider)
  .provider('RoleDomain', RoleDomainProvider)
  .provider('PermissionDomain', PermissionDomainProvider)
  .provider('ApiKeysDomain', ApiKeysDomainProvider)
  .provider('ApplicationPermissionDomain', ApplicationPermissionDomainProvider)
  .factory('applicationPermissionsService', buildApplicationPermissionsService)
  .provider('UserPreferenceDomain', UserPreferenceDomainProvider)
  .provider('UserConversationMetricsDomain', UserConversationMetricsDomainProvider)
  .provider('UserFileRequirementMetricsDomain', UserFileRequirementMetricsDomainProvider)
  .provider('UserProjectMetricsDomain', UserProjectMetricsDomainProvider)
  .provider('UserTaskMetricsDomain', UserTaskMetricsDomainProvider).name
