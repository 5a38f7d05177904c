import angular from 'angular'
import { AuthServiceProvider } from './auth-service'
import './components/auth-modal'
import { Login, MobileLogin } from './components/login'
import { accountRecordsModule } from './domain'
import { provideSession } from './provide-session'
import { routerConfig } from './route-table'
import { auth } from './store/auth-reducer'

export { epics as authEpics } from './store/epics'

export const authReducers = { auth }

export const authModule = angular
  .module('app.auth', [accountRecordsModule, 'ngRedux', 'ui.router'])
  .config(routerConfig)
  .constant('Login', Login)
  .constant('MobileLogin', MobileLogin)
  .provider('AuthService', AuthServiceProvider)
  .run(provideSession).name
