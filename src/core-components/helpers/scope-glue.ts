/*
 * Lets AngularJS code consume rxjs streams without ending subscriptions by hand. A scope gains a
 * method that subscribes and unsubscribes again when the scope is destroyed, and an attributes
 * object gains one that gives a named attribute as a stream. The type declarations merge into
 * those of angular and of the platform's services, so callers see both additions. The provider has
 * to run before a scope's method is called.
 */
import type angular from 'angular'
import type { Observable, Observer } from 'rxjs'
import { observeOnAttributes } from '~/core-utilities/streams/scope-streams'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable } from '~/platform/services'

type Subscriber<Value> = ((value: Value) => void) | Partial<Observer<Value>>

interface ScopeStreams {
  /** Follows a stream for as long as the scope lives. */
  $subscribeOnScope<Value>(stream: Observable<Value>, subscriber: Subscriber<Value>): void
}

declare module 'angular' {
  interface IRootScopeService extends ScopeStreams {}
}

/**
 * A function expression and not an arrow, because `this` has to be the scope that the method is
 * called on.
 */
const $subscribeOnScope: ScopeStreams['$subscribeOnScope'] = function (
  this: angular.IScope,
  stream,
  subscriber,
) {
  // `typeof null` is 'object' as well, so null needs the test of its own.
  if (typeof subscriber !== 'function' && (typeof subscriber !== 'object' || !subscriber))
    throw new Error('$subscribeOnScope expects a Function or a Subscription')
  const subscription = stream.subscribe(subscriber)
  this.$on(VIEW_EVENTS.SCOPE_DESTROY, () => subscription.unsubscribe())
}

/** Isolated scopes too have it, so it stands on their prototype. */
export const provideSubscribeOnScope = injectable(['$rootScope'], ($rootScope) => {
  Object.assign(Object.getPrototypeOf($rootScope), { $subscribeOnScope })
})

type ObservableAttributes = angular.IAttributes & {
  $toObservable(name: string): Observable<string | undefined>
}

/** Gives a directive's attributes an operation that follows one of them. */
export const $attrsToObservable = (attributes: angular.IAttributes) =>
  Object.defineProperty(attributes, '$toObservable', {
    value: (name: string) => observeOnAttributes(attributes, name),
    configurable: true,
    writable: true,
  }) as ObservableAttributes

declare module '~/platform/services' {
  interface Services {
    $attrsToObservable: typeof $attrsToObservable
  }
}
