/*
 * Sets up the framework, the database address, the texts and the store through the config and run
 * blocks of one module. Config blocks run first, in the order of their registration, and can reach
 * providers and constants but no finished services; the run blocks follow once the injector is
 * complete. The environment constants go two ways: by injection to services, and through the
 * prototype of the root scope to templates.
 */
import angular from 'angular'
import type { ReactNode } from 'react'
import { createElement } from 'react'
import type { Middleware } from 'redux'
import { thunk } from 'redux-thunk'
import { PartBoundary } from '~/core-components/page/broken-part'
import { isPhoneBuild } from '~/core-utilities/build-target'
import {
  APP_ENV,
  ENVIRONMENT,
  ENVIRONMENTS,
  FBURL,
  ROOT_API_COLLECTION,
  ROOT_API_SPEC,
} from '~/core-utilities/constants'
import type { FirebaseUtilProvider } from '~/domain/realtime'
import { storageMiddleware } from '~/globals/persisted-state'
import { EpicMiddlewareInjector, epicMiddleware } from '~/globals/root-epic'
import { rootReducer } from '~/globals/root-reducer'
import { signInTexts } from '~/i18n/en/sign-in-texts'
import { injectable } from '~/platform/services'
import { StoreProvider as StoreContextProvider } from '~/state/components/fuse'
import { actionLogger } from '~/state/store/action-logger'
import { findDeveloperTools } from '~/state/store/developer-tools'
import type { StoreProvider } from '~/state/store/store-service'
import { clearOnNone } from './navigation/clear-on-none'
import { buildAppBootstrapper } from './start-up/app-bootstrapper'
import { configAngularDomain } from './start-up/configure-domain'
import { loadPageParts } from './start-up/load-page-parts'
import { decorateLog } from './start-up/log-decorator'
import { buildReduxBootstrapper } from './start-up/redux-bootstrapper'
import { sendErrorRecords } from './start-up/send-error-records'

/** Page templates read the environment; isolate scopes too, so it stands on the prototype. */
const publishEnvironment = injectable(['$rootScope'], ($rootScope) => {
  // An isolate scope does not inherit from its parent, but it is built by the same constructor as
  // the root scope, so the two share this prototype.
  const prototype = Object.getPrototypeOf($rootScope)
  // A name that the prototype already has is left alone. A property defined this way is read-only,
  // so a plain assignment on a scope below cannot shadow it.
  for (const [name, value] of Object.entries({ ENVIRONMENT, ENVIRONMENTS }))
    if (!(name in prototype)) Object.defineProperty(prototype, name, { value })
})

const configureFramework = (
  $provide: angular.auto.IProvideService,
  $compileProvider: angular.ICompileProvider,
  $locationProvider: angular.ILocationProvider,
  $qProvider: angular.IQProvider,
) => {
  $provide.decorator('$log', decorateLog)
  // Without debug info the framework puts no scope data on elements, so element.scope() gives
  // undefined outside development and no code may rely on it.
  $compileProvider.debugInfoEnabled(ENVIRONMENT === ENVIRONMENTS.DEVELOP)
  // Page templates show files of the phone too, which iOS has at addresses of the app's own kind.
  $compileProvider.imgSrcSanitizationTrustedUrlList(/^\s*((https?|file|blob|app):|data:image\/)/)
  // Deep links and pushes say "#/app/…", without the framework's own "!".
  $locationProvider.hashPrefix('')
  // A dialog that the user cancels rejects its promise, and that is no error.
  $qProvider.errorOnUnhandledRejections(false)
}
// The injector matches these names to the parameters by position, so both lists must change
// together. Without them it would read the parameter names, which do not survive minifying.
configureFramework.$inject = ['$provide', '$compileProvider', '$locationProvider', '$qProvider']

const configureDatabase = ($provider: FirebaseUtilProvider) => {
  $provider.firebaseURL(FBURL)
}
configureDatabase.$inject = ['FirebaseUtilProvider']

const configureTranslation = ($translateProvider: angular.translate.ITranslateProvider) => {
  // The sign-in texts are enough for the first page; the full English set is imported when
  // loadFurtherMessages is called. The handler is given by name because no service can be injected
  // yet in a config block.
  $translateProvider
    .translations('en', signInTexts)
    .preferredLanguage('en')
    .fallbackLanguage('en')
    .useMissingTranslationHandler('bindOnceSupportHandler')
}
configureTranslation.$inject = ['$translateProvider']

/** A key without a text is shown itself. */
const buildBindOnceSupportHandler = () => (key: string) => key

export const configRedux = ($ngReduxProvider: StoreProvider) => {
  const isProduction = ENVIRONMENT === ENVIRONMENTS.PRODUCTION
  // Actions pass these in order. Thunk calls a dispatched function and does not hand it on, so the
  // epics, the storage and the logger after it never see one. The logger stands last and shows
  // what the others let through.
  const middlewares: (Middleware | string)[] = [
    'ngUiRouterMiddleware',
    thunk as Middleware,
    epicMiddleware,
    storageMiddleware,
    ...(isProduction ? [] : [actionLogger]),
  ]
  $ngReduxProvider.createStoreWith(
    rootReducer,
    middlewares,
    isProduction ? [] : findDeveloperTools(),
  )
}
configRedux.$inject = ['$ngReduxProvider']

/**
 * The store provider stands outside the boundary, so that both the boundary and the component
 * inside it find the store.
 */
const buildComponentWrapper = injectable(
  ['$ngRedux'],
  (store) => (component: ReactNode) =>
    createElement(StoreContextProvider, { store }, createElement(PartBoundary, null, component)),
)

/**
 * Dependencies given as plain strings are not imported for it here, so their modules must be
 * registered by the time the app starts. The closing name makes the export a string that other
 * modules can list.
 */
export const appConfigModule = angular
  .module('app.config', [
    'ngRedux',
    'router-store',
    'page-outlet',
    'component-bridge',
    'translation',
  ])
  .constant('APP_ENV', APP_ENV)
  .constant('ENVIRONMENTS', ENVIRONMENTS)
  .constant('ENVIRONMENT', ENVIRONMENT)
  .constant('FBURL', FBURL)
  .constant('ROOT_API_COLLECTION', ROOT_API_COLLECTION)
  .constant('ROOT_API_SPEC', ROOT_API_SPEC)
  .value('pageOutletSettings', { capacity: isPhoneBuild() ? 2 : 5, clearOnNone })
  .value('loadFurtherMessages', async () => (await import('~/i18n/en')).english)
  .factory('bindOnceSupportHandler', buildBindOnceSupportHandler)
  .factory('ReduxBootstrapper', buildReduxBootstrapper)
  .factory('AppBootstrapper', buildAppBootstrapper)
  .factory('componentWrapper', buildComponentWrapper)
  .config(configureFramework)
  .config(configureDatabase)
  .config(configureTranslation)
  .config(configAngularDomain)
  .config(configRedux)
  .run(publishEnvironment)
  .run(sendErrorRecords)
  .run(loadPageParts)
  .run(EpicMiddlewareInjector).name
