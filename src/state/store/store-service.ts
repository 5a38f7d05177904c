/*
 * Collects the settings of a Redux store while AngularJS is being configured, and turns them into
 * the store when `$ngRedux` is first injected. Services cannot be injected into configuration
 * blocks, so settings may name them instead, and `$get` looks the names up. What it returns has
 * the store's own methods, a stream of its states and a function that binds state to screens.
 */
import angular from 'angular'
import {
  applyMiddleware,
  combineReducers,
  compose,
  legacy_createStore as createStore,
  type Middleware,
  type Reducer,
  type Store,
  type StoreEnhancer,
} from 'redux'
import { Observable } from 'rxjs'
import { isRecord } from '~/core-utilities/is-record'
import { injectable } from '~/platform/services'
import type { ReduxAction } from '~/state/action'
import type { RootState } from '~/state/root-state'
import { buildConnect } from './connect'

export interface StoreService extends Omit<Store<RootState>, 'dispatch'> {
  dispatch(action: ReduxAction): ReduxAction
  /** The current root state at once, then the state after every dispatch, changed or not. */
  state$: Observable<RootState>
  connect: ReturnType<typeof buildConnect>
}

declare module '~/platform/services' {
  interface Services {
    $ngRedux: StoreService
  }
}

type Named<Value> = Value | string
type ReducerSetting = Reducer | Reducer<RootState, ReduxAction> | Record<string, Named<Reducer>>

/** The stream of a store's states; every subscriber listens to the store itself. */
export const buildState$ = <State>(store: Pick<Store<State>, 'getState' | 'subscribe'>) =>
  new Observable<State>((subscriber) => {
    subscriber.next(store.getState())
    // The function returned here is the teardown: unsubscribing from the stream takes the listener
    // off the store.
    return store.subscribe(() => subscriber.next(store.getState()))
  })

/** Configuration blocks say how to build the one store; the first request for it builds it. */
export class StoreProvider {
  /**
   * Unless `createStoreWith` is called, the state is an empty object that no action changes.
   */
  private reducer: ReducerSetting = (state = {}) => state
  private middlewares: Named<Middleware>[] = []
  private enhancers: Named<StoreEnhancer>[] = []
  private initialState?: object

  createStoreWith(
    reducer: ReducerSetting,
    middlewares: Named<Middleware>[] = [],
    enhancers: Named<StoreEnhancer>[] = [],
    initialState?: object,
  ) {
    // Arrays are refused because their entries would become slices named 0, 1 and so on.
    if (typeof reducer !== 'function' && (!isRecord(reducer) || Array.isArray(reducer)))
      throw new Error(
        `The reducer parameter passed to createStoreWith must be a Function or an Object. Instead received ${typeof reducer}.`,
      )
    if (!Array.isArray(enhancers))
      throw new Error(
        `The storeEnhancers parameter passed to createStoreWith must be an Array. Instead received ${typeof enhancers}.`,
      )
    // All four are replaced together, so a later call leaves nothing of an earlier one, even where
    // it relies on the defaults.
    Object.assign(this, { reducer, middlewares, enhancers, initialState })
  }

  $get = injectable(['$injector'], ($injector): StoreService => {
    const resolve = <Value>(item: Named<Value>) =>
      typeof item === 'string' ? $injector.get<Value>(item) : item
    const reducer =
      typeof this.reducer === 'function'
        ? this.reducer
        : combineReducers(
            Object.fromEntries(
              Object.entries(this.reducer).map(([slice, item]) => [slice, resolve(item)]),
            ),
          )
    // `compose` applies from right to left, which puts the middleware outermost: an action passes
    // through it, first entry first, before it reaches a `dispatch` that another enhancer has
    // wrapped.
    const enhance = compose(
      applyMiddleware(...this.middlewares.map(resolve)),
      ...this.enhancers.map(resolve),
    ) as StoreEnhancer
    // An empty object counts as no initial state.
    const hasInitialState = Object.keys(this.initialState ?? {}).length > 0
    const store = createStore(
      reducer as Reducer,
      hasInitialState ? this.initialState : undefined,
      enhance,
    )
    return Object.assign({}, store, {
      state$: buildState$(store),
      connect: buildConnect(store as Store),
    }) as StoreService
  })
}

export const storeModule = angular.module('ngRedux', []).provider('$ngRedux', StoreProvider).name
