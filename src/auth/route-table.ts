import { ROOT_VIEW, registerStates } from '~/platform/pages/page-state'
import { requiresAuthComplete } from './guards'
import { authStates } from './route-states'
import loginPage from './screens/login.html?raw'
import mobileLoginPage from './screens/mobile-login.html?raw'

/** Every visit builds these pages anew. */
const page = (template: string) => ({ [ROOT_VIEW]: { template, cache: false } })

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
)
