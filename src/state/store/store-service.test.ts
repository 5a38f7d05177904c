/*
 * Builds real stores through an AngularJS injector and checks what the provider makes of its
 * settings, what the state stream emits and when connected targets are called. Each `build` makes
 * a new injector and so a store of its own, which keeps state from passing between tests.
 */
import angular from 'angular'
import type { Middleware } from 'redux'
import { expect, it } from 'vitest'
import { type StoreProvider, storeModule } from './store-service'

interface State {
  rows: { id: number; $$hashKey?: string }[]
  page: number
}

const rows = (state: State['rows'] = [], { type }: { type: string }) =>
  type === 'add' ? [...state, { id: state.length }] : state
const page = (state = 0, { type }: { type: string }) => (type === 'turn' ? state + 1 : state)

const build = (
  middlewares: (Middleware | string)[] = [],
  services: Record<string, unknown> = {},
) => {
  const configure = (provider: StoreProvider, $provide: angular.auto.IProvideService) => {
    // `page` is configured by name below, so each test has to supply a `pageReducer` service; the
    // name is looked up when the store is requested.
    for (const [name, service] of Object.entries(services)) $provide.value(name, service)
    provider.createStoreWith({ rows, page: 'pageReducer' }, middlewares)
  }
  // The parameter name `provider` is no registered one, so the injector is told here what to pass.
  configure.$inject = ['$ngReduxProvider', '$provide']
  return angular
    .injector(['ng', storeModule, configure])
    .get<import('./store-service').StoreService>('$ngRedux')
}
const dispatchTo = (store: ReturnType<typeof build>) => (type: string) =>
  store.dispatch({ type, payload: {} })

it('is built from functions and from services by name, the first middleware first', () => {
  const order: string[] = []
  const note =
    (name: string): Middleware =>
    () =>
    (next) =>
    (action) => {
      order.push(name)
      return next(action)
    }
  const store = build(['router', note('own')], { pageReducer: page, router: note('router') })
  dispatchTo(store)('turn')
  expect(order).toEqual(['router', 'own'])
  expect(store.getState()).toEqual({ rows: [], page: 1 })
  // Configuring accepts the unknown name; the injector throws when the store is built.
  expect(() => build(['missing'], { pageReducer: page })).toThrow('missing')
})

it('streams the present state at once, then the state after every action', () => {
  const store = build([], { pageReducer: page })
  const pages: number[] = []
  const watch = store.state$.subscribe((state) => pages.push((state as unknown as State).page))
  for (const type of ['turn', 'other']) dispatchTo(store)(type)
  watch.unsubscribe()
  dispatchTo(store)('turn')
  // 0 on subscribing, 1 after `turn`, and 1 again after `other`, which changes nothing. The last
  // `turn` comes after unsubscribing.
  expect(pages).toEqual([0, 1, 1])
})

it('updates a connected screen only when its own part changes', () => {
  const store = build([], { pageReducer: page })
  const seen: unknown[] = []
  const connect = store.connect((state) => ({ page: (state as State).page }))
  const disconnect = connect((slice, bound) => seen.push([slice, Object.keys(bound)]))
  for (const type of ['add', 'turn']) dispatchTo(store)(type)
  disconnect()
  dispatchTo(store)('turn')
  // `add` makes a new root state but an equal `{ page: 0 }`, so it causes no call. Without a
  // second mapping, `dispatch` itself is what gets bound.
  expect(seen).toEqual([
    [{ page: 0 }, ['dispatch']],
    [{ page: 1 }, ['dispatch']],
  ])
})

it('takes the marks that the legacy layer gives to repeated records for no change', () => {
  const store = build([], { pageReducer: page })
  let count = 0
  // The first slice is marked `object:0`. The target's first call raises `count` to 1, so the
  // slice after the dispatch is marked `object:1` and differs in nothing else.
  const mark = () => ({ id: 1, $$hashKey: `object:${count}` })
  store.connect(mark)(() => void count++)
  dispatchTo(store)('turn')
  expect(count).toBe(1)
})

it.each([
  [[7 as never], 'mapStateToTarget must be a Function. Instead received 7.'],
  [
    [() => 7 as never],
    '`mapStateToScope` must return an object or a function. Instead received 7.',
  ],
  [[undefined, 7 as never], 'mapDispatchToTarget must be a plain Object or a Function.'],
] as const)('refuses to connect by %j', (mappings, message) => {
  // `toThrow` looks for the text within the message, so the last case can leave out its ending.
  expect(() => build([], { pageReducer: page }).connect(...mappings)).toThrow(message)
})
