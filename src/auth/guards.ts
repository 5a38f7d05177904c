import { injectable, type Services } from '~/platform/services'

type Waited = Pick<Services, 'AuthService' | 'AppBootstrapper'>

/** Sign-in first, then all that the app loads at its start; rejects while nobody is signed in. */
const waitForUser = ({ AuthService, AppBootstrapper }: Waited) =>
  AuthService.initAuthComplete().then(() => AppBootstrapper.loaded())

/** For pages that only a signed-in member may see. */
export const withAuthSuccess = () =>
  injectable(['AuthService', 'AppBootstrapper'], (AuthService, AppBootstrapper) =>
    waitForUser({ AuthService, AppBootstrapper }),
  )

export const requiresAuthSuccess = () => ({ authInit: withAuthSuccess() })

/** For pages that anyone may see, but only once the app knows who is there. */
export const requiresAuthComplete = () => ({
  authInit: injectable(['AuthService', 'AppBootstrapper'], (AuthService, AppBootstrapper) =>
    waitForUser({ AuthService, AppBootstrapper }).catch(() => null),
  ),
})

/** For pages that need the member's own record. */
export const withCurrentUser = () =>
  injectable(['AuthService', 'AppBootstrapper'], (AuthService, AppBootstrapper) =>
    waitForUser({ AuthService, AppBootstrapper }).then(() => AuthService.getCurrentUser()),
  )
