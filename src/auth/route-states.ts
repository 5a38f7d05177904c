import { isPhoneBuild } from '~/core-utilities/build-target'

/** The screens around sign-in. They stand beside the app's frame, not within it. */
export const authStates = {
  invitationLogin: 'invitation-login',
  invitationRespond: 'invitation-respond',
  login: 'login',
  mobileLogin: 'mobile-login',
  setupCompleteOrgInviteAccepted: 'setup-complete-org-invite-accepted',
} as const

/** What is agreed to at a sign-up, unless whoever runs the app has pages of their own. */
export const legalStates = {
  termsOfService: 'terms-of-service',
  privacyPolicy: 'privacy-policy',
} as const

const OPEN_TO_ALL: readonly string[] = [
  authStates.login,
  authStates.mobileLogin,
  authStates.invitationLogin,
  ...Object.values(legalStates),
]

/** Whether nobody has to be signed in for a page. */
export const isOpenToAll = (stateName = '') => OPEN_TO_ALL.includes(stateName)

/** The way back from the app would end at a screen that sends members on again. */
export const IN_ITS_PLACE = { location: 'replace' }

/** Every road to the sign-in screen asks here which one this build has. */
export const getLoginView = () => (isPhoneBuild() ? authStates.mobileLogin : authStates.login)
