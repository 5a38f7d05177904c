/*
 * Assembles the account feature from an AngularJS module and the auth slice. The modules it
 * depends on are set up first, then the config blocks run in the order written. The run blocks
 * follow once configuration is done, with provideSession before holdPageBelowSignIn.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { AuthServiceProvider } from './auth-service'
import { Login, MobileLogin } from './components/login'
import { DEFAULT_ROLES } from './default-roles'
import { accountRecordsModule } from './domain'
import { buildUserProfileService } from './onboarding/user-profile-service'
import { NewUserWizard, OrgInviteWizard } from './onboarding/wizards'
import { permissionsModule } from './permissions'
import { provideSession } from './provide-session'
import { routerConfig, signInRouterConfig } from './route-table'
import { authSlice } from './store'
import { holdPageBelowSignIn } from './store/hold-page'
import { buildUserPresenceService } from './user-presence-service'

const authModule = angular
  .module('app.auth', [accountRecordsModule, permissionsModule, 'ngRedux', 'ui.router'])
  .config(signInRouterConfig)
  .config(routerConfig)
  .constant('DEFAULT_ROLES', DEFAULT_ROLES)
  .constant('Login', Login)
  .constant('MobileLogin', MobileLogin)
  .provider('AuthService', AuthServiceProvider)
  .factory('userPresenceService', buildUserPresenceService)
  .factory('UserProfileService', buildUserProfileService)
  .service('OrgInviteWizard', OrgInviteWizard)
  .service('NewUserWizard', NewUserWizard)
  .run(provideSession)
  .run(holdPageBelowSignIn).name

/**
 * AngularJS creates a service only when something asks for it, and the name listed in
 * startUpServices must match the factory registered above. Being last, that key also wins over one
 * of the same name in authSlice.
 */
export const authFeature = defineFeature({
  module: authModule,
  ...authSlice,
  startUpServices: ['userPresenceService'],
})
