import { ROOT_VIEW, registerStates } from '~/platform/pages/page-state'
import { requiresAuthComplete, requiresAuthSuccess, withCurrentUser } from './guards'
import { authStates, legalStates } from './route-states'
import invitationAcceptedPage from './screens/invitation-accepted.html?raw'
import invitationLoginPage from './screens/invitation-login.html?raw'
import invitationRespondPage from './screens/invitation-respond.html?raw'
import privacyPolicyPage from './screens/legal/privacy-policy.html?raw'
import termsOfServicePage from './screens/legal/terms-of-service.html?raw'
import loginPage from './screens/login.html?raw'
import mobileLoginPage from './screens/mobile-login.html?raw'

/** Every visit builds these pages anew. */
const page = (template: string, controller?: string, controllerAs?: string) => ({
  [ROOT_VIEW]: { template, controller, controllerAs, cache: false },
})

export const routerConfig = registerStates(
  {
    name: authStates.login,
    url: '/login',
    title: 'auth.login.title',
    views: page(loginPage),
    resolve: requiresAuthComplete(),
  },
  {
    name: authStates.mobileLogin,
    url: '/mobile-login',
    title: 'auth.login.title',
    views: page(mobileLoginPage),
    resolve: requiresAuthComplete(),
  },
  {
    name: authStates.invitationLogin,
    url: '/invitation-login/:accessCode',
    title: 'auth.login.title',
    views: page(invitationLoginPage, 'InvitationLoginController', 'inviteLogin'),
    resolve: requiresAuthComplete(),
  },
  {
    name: authStates.invitationRespond,
    url: '/invitation-respond?accessCode',
    title: 'auth.invite.referral.response.title',
    views: page(invitationRespondPage, 'InvitationRespondController', 'inviteRespond'),
    resolve: { currentUser: withCurrentUser() },
  },
  {
    name: authStates.setupCompleteOrgInviteAccepted,
    url: '/setup/invitation/accepted',
    title: 'onboarding.invite.accepted.header',
    views: page(invitationAcceptedPage),
    resolve: requiresAuthSuccess(),
  },
  {
    name: legalStates.termsOfService,
    url: '/legal/terms-of-service',
    title: 'auth.terms.title',
    views: page(termsOfServicePage),
  },
  {
    name: legalStates.privacyPolicy,
    url: '/legal/privacy',
    title: 'auth.privacy.title',
    views: page(privacyPolicyPage),
  },
)
