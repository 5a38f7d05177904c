import angular from 'angular'
import { UserDomainProvider } from './domain/user'
import {
  UserConversationMetricsDomainProvider,
  UserFileRequirementMetricsDomainProvider,
  UserProjectMetricsDomainProvider,
  UserTaskMetricsDomainProvider,
} from './domain/user-metrics'
import { UserPreferenceDomainProvider } from './domain/user-preference'

export const authModule = angular
  .module('app.auth', ['domain'])
  .provider('UserDomain', UserDomainProvider)
  .provider('UserPreferenceDomain', UserPreferenceDomainProvider)
  .provider('UserConversationMetricsDomain', UserConversationMetricsDomainProvider)
  .provider('UserFileRequirementMetricsDomain', UserFileRequirementMetricsDomainProvider)
  .provider('UserProjectMetricsDomain', UserProjectMetricsDomainProvider)
  .provider('UserTaskMetricsDomain', UserTaskMetricsDomainProvider).name
