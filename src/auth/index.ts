import angular from 'angular'
import { UserDomainProvider } from './domain/user'
import {
  UserConversationMetricsDomainProvider,
  UserFileRequirementMetricsDomainProvider,
  UserProjectMetricsDomainProvider,
  UserTaskMetricsDomainProvider,
} from './domain/user-metrics'

export const authModule = angular
  .module('app.auth', ['domain'])
  .provider('UserDomain', UserDomainProvider)
  .provider('UserConversationMetricsDomain', UserConversationMetricsDomainProvider)
  .provider('UserFileRequirementMetricsDomain', UserFileRequirementMetricsDomainProvider)
  .provider('UserProjectMetricsDomain', UserProjectMetricsDomainProvider)
  .provider('UserTaskMetricsDomain', UserTaskMetricsDomainProvider).name
