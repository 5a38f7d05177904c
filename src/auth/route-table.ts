/*
 * Registers the pages around sign-in with the router, in two groups. The two login pages have
 * their templates imported here, so they can be shown without loading anything more. The others
 * name a function that picks the template out of a module, and that module comes through a dynamic
 * import. What a page requires of the session stands in its resolve, and the legal pages have
 * none.
 */
import { ROOT_VIEW, registerStates } from '~/platform/pages/page-state'
import { registerScreens } from '~/platform/pages/screens'
import { requiresAuthComplete, requiresAuthSuccess, withCurrentUser } from './guards'
import { authStates, legalStates } from './route-states'
import loginPage from './screens/login.html?raw'
import mobileLoginPage from './screens/mobile-login.html?raw'

/**
 * Only a type, gone when the code runs. A normal import of a value from the screens would pull
 * their code into the first load and undo the split.
 */
type Code = typeof import('./screens')

/** Every visit builds these pages anew. */
const page = <Template>(template: Template, controller?: string, controllerAs?: string) => ({
  [ROOT_VIEW]: { template, controller, controllerAs, cache: false },
})

/** Most starts of the app begin here: these pages wait for no code of their own. */
export const signInRouterConfig = registerStates(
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
)

/**
 * The controllers are given by name as text, so each name must match one registered in the screens
 * module; the compiler does not check this. In an entry such as 'inviteLogin', the third argument
 * is the name by which the template reaches its controller. The access code is part of the path
 * for the login page but a query parameter for the answer page, and both arrive as accessCode.
 */
export const routerConfig = registerScreens(
  () => import('./screens'),
  {
    name: authStates.invitationLogin,
    url: '/invitation-login/:accessCode',
    title: 'auth.login.title',
    views: page(
      ({ invitationLoginPage }: Code) => invitationLoginPage,
      'InvitationLoginController',
      'inviteLogin',
    ),
    resolve: requiresAuthComplete(),
  },
  {
    name: authStates.invitationRespond,
    url: '/invitation-respond?accessCode',
    title: 'auth.invite.referral.response.title',
    views: page(
      ({ invitationRespondPage }: Code) => invitationRespondPage,
      'InvitationRespondController',
      'inviteRespond',
    ),
    resolve: { currentUser: withCurrentUser() },
  },
  {
    name: authStates.setupCompleteOrgInviteAccepted,
    url: '/setup/invitation/accepted',
    title: 'onboarding.invite.accepted.header',
    views: page(({ invitationAcceptedPage }: Code) => invitationAcceptedPage),
    resolve: requiresAuthSuccess(),
  },
  {
    name: legalStates.termsOfService,
    url: '/legal/terms-of-service',
    title: 'auth.terms.title',
    views: page(({ termsOfServicePage }: Code) => termsOfServicePage),
  },
  {
    name: legalStates.privacyPolicy,
    url: '/legal/privacy',
    title: 'auth.privacy.title',
    views: page(({ privacyPolicyPage }: Code) => privacyPolicyPage),
  },
)
