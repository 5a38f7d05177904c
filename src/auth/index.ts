import angular from 'angular'
import { AuthServiceProvider } from './auth-service'
import './components/auth-modal'
import { Login, MobileLogin } from './components/login'
import { UserDomainProvider } from './domain/user'
import {
  UserConversationMetricsDomainProvider,
  UserFileRequirementMetricsDomainProvider,
  UserProjectMetricsDomainProvider,
  UserTaskMetricsDomainProvider,
} from './domain/user-metrics'
import { UserPreferenceDomainProvider } from './domain/user-preference'
import { provideSession } from './provide-session'
import { routerConfig } from './route-table'
import { auth } from './store/auth-reducer'

export { epics as authEpics } from './store/epics'

export const authReducers = { auth }

export const authModule = angular
  .module('app.auth', ['domain', 'ngRedux', 'ui.router'])
  .config(routerConfig)
  .constant('Login', Login)
  .constant('MobileLogin', MobileLogin)
  .provider('UserDomain', UserDomainProvider)
  .provider('UserPreferenceDomain', UserPreferenceDomainProvider)
  .provider('UserConversationMetricsDomain', UserConversationMetricsDomainProvider)
  .provider('UserFileRequirementMetricsDomain', UserFileRequirementMetricsDomainProvider)
  .provider('UserProjectMetricsDomain', UserProjectMetricsDomainProvider)
  .provider('UserTaskMetricsDomain', UserTaskMetricsDomainProvider)
  .provider('AuthService', AuthServiceProvider)
  .run(provideSession).name
