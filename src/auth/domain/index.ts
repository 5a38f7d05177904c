import angular from 'angular'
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
  .provider('UserPreferenceDomain', UserPreferenceDomainProvider)
  .provider('UserConversationMetricsDomain', UserConversationMetricsDomainProvider)
  .provider('UserFileRequirementMetricsDomain', UserFileRequirementMetricsDomainProvider)
  .provider('UserProjectMetricsDomain', UserProjectMetricsDomainProvider)
  .provider('UserTaskMetricsDomain', UserTaskMetricsDomainProvider).name
