/*
 * Gathers what the pages loaded on demand need: their templates as raw text, and an AngularJS
 * module with their controllers and the invitation component.
 */
import angular from 'angular'
import { InvitationLoginView } from '~/auth/components/invitation-login'
import { InvitationLoginController } from './invitation-login-controller'
import { InvitationRespondController } from './invitation-respond-controller'

export { default as invitationAcceptedPage } from './invitation-accepted.html?raw'
export { default as invitationLoginPage } from './invitation-login.html?raw'
export { default as invitationRespondPage } from './invitation-respond.html?raw'
export { default as privacyPolicyPage } from './legal/privacy-policy.html?raw'
export { default as termsOfServicePage } from './legal/terms-of-service.html?raw'

/**
 * Holds the module's name, not the module, since AngularJS lists dependencies by name. The names
 * given to controller() are those that the route table uses.
 */
export const screens = angular
  .module('app.auth.screens', [])
  .constant('InvitationLogin', InvitationLoginView)
  .controller('InvitationLoginController', InvitationLoginController)
  .controller('InvitationRespondController', InvitationRespondController).name
