import type { StateService } from '@uirouter/angularjs'
import {
  RejectType,
  type Transition,
  type TransitionService,
  type UrlService,
} from '@uirouter/angularjs'
import angular from 'angular'
import type { Middleware } from 'redux'
import type { PageData } from './pages/page-state'
import { injectable } from './services'

export const ROUTER_NAME = 'router'

export type RouteParams = Record<string, unknown>

export interface RouteState {
  name: string
  title?: string
  data?: PageData
  [field: string]: unknown
}

export interface RouterState {
  currentState: RouteState
  currentParams: RouteParams
  prevState: RouteState
  prevParams: RouteParams
}

interface ChangeStartPayload {
  evt: Transition
  toState: RouteState
  toParams: RouteParams
  fromState: RouteState
  fromParams: RouteParams
}

interface StateGoPayload {
  to: string
  params?: RouteParams
  options?: object
}

declare module '~/platform/services' {
  interface Services {
    $state: StateService
    $transitions: TransitionService
    $urlService: UrlService
    $stateParams: RouteParams
    ngUiRouterMiddleware: Middleware
  }
}

const creator = <Payload>(name: string) => {
  const type = `@@router/${name}`
  return Object.assign((payload: Payload) => ({ type, payload, meta: undefined }), { TYPE: type })
}

export const stateChangeStart = creator<ChangeStartPayload>('STATE_CHANGE_START')
export const stateChangeSuccess = creator<RouterState>('STATE_CHANGE_SUCCESS')
export const stateChangeError = creator<ChangeStartPayload & { err: unknown }>('STATE_CHANGE_ERROR')
const stateGoAction = creator<StateGoPayload>('STATE_GO')

/** Asks the router to go to a state. */
export const stateGo = Object.assign(
  (to: string, params?: RouteParams, options?: object) => stateGoAction({ to, params, options }),
  { TYPE: stateGoAction.TYPE },
)

/**
 * The options of a way that the app takes by itself, as when a page has lost what it is about. Whoever still
 * enters something is not asked: it waits for them. Back does not lead to the page once more, which would only
 * lead here again.
 */
export const BY_ITSELF = { location: 'replace', custom: { isByItself: true } }

const NO_STATE: RouteState = { name: '' }
const INITIAL_STATE: RouterState = {
  currentState: NO_STATE,
  currentParams: {},
  prevState: NO_STATE,
  prevParams: {},
}

export const routerReducer = (
  state: RouterState = INITIAL_STATE,
  action: { type: string; payload?: unknown },
): RouterState =>
  action.type === stateChangeSuccess.TYPE ? { ...(action.payload as RouterState) } : state

/** Whether the page on screen is that state, or lies below it in the tree of states. */
export const stateIncludes = ({ currentState }: Pick<RouterState, 'currentState'>, name: string) =>
  currentState.name === name || currentState.name.startsWith(`${name}.`)

const describe = (transition: Transition): ChangeStartPayload => ({
  evt: transition,
  toState: transition.to() as RouteState,
  toParams: { ...transition.params('to') },
  fromState: transition.from() as RouteState,
  fromParams: { ...transition.params('from') },
})

/** Performs the route changes that actions ask for. */
const buildRouterMiddleware = injectable(['$injector'], ($injector): Middleware => {
  return () => (next) => (action) => {
    const result = next(action)
    const { type, payload } = action as { type: string; payload: StateGoPayload }
    // A refused or overtaken change is reported by the hooks below.
    if (type === stateGo.TYPE)
      $injector
        .get<StateService>('$state')
        .go(payload.to, payload.params, payload.options)
        .catch(() => {})
    return result
  }
})

/** Mirrors every route change into the store. */
const mirrorRoutes = injectable(
  ['$transitions', '$injector', '$viewSwitcher'],
  ($transitions, $injector, $viewSwitcher) => {
    const dispatch = (action: { type: string; payload: unknown }) =>
      $injector.get<{ dispatch(action: object): void }>('$ngRedux').dispatch(action)

    $transitions.onStart({}, (transition) => {
      dispatch(stateChangeStart(describe(transition)))
    })
    $transitions.onSuccess({}, (transition) => {
      const { toState, toParams, fromState, fromParams } = describe(transition)
      dispatch(
        stateChangeSuccess({
          currentState: toState,
          currentParams: toParams,
          prevState: fromState,
          prevParams: fromParams,
        }),
      )
    })
    $transitions.onError({}, (transition) => {
      const error = transition.error()
      // What was wished for a change that came to nothing is not for the next one.
      if (error?.type !== RejectType.SUPERSEDED) $viewSwitcher.forget()
      // Overtaken, refused and repeated changes come here too, and are no failures.
      if (error?.type !== RejectType.ERROR) return
      dispatch(stateChangeError({ ...describe(transition), err: error.detail }))
    })
  },
)

/**
 * The user may have gone back to the present page while the next one was on its way: the address then
 * names what is on the screen already, and stops nothing.
 */
const followAddress = injectable(['$transitions', '$urlService'], ($transitions, $urlService) => {
  $transitions.onSuccess({}, (transition) => {
    if (transition.options().source === 'url') $urlService.sync()
  })
})

/**
 * The page that stays gets its address back as a new entry of the history: the router would write over the one
 * that was gone back to, and the next step back would go too far.
 */
const keepHistory = injectable(
  ['$transitions', '$state', '$location'],
  ($transitions, $state, $location) => {
    $transitions.onError({}, (transition) => {
      const isRefused = transition.error()?.type === RejectType.ABORTED
      const address = $state.href($state.current, $state.params)
      if (isRefused && transition.options().source === 'url' && address)
        $location.url(address.replace('#', ''))
    })
  },
)

export const routerStoreModule = angular
  .module('router-store', ['ui.router', 'page-outlet'])
  .factory('ngUiRouterMiddleware', buildRouterMiddleware)
  .run(mirrorRoutes)
  .run(followAddress)
  .run(keepHistory).name
