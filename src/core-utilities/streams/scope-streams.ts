import type angular from 'angular'
import { Observable, ReplaySubject, share, takeUntil, timer } from 'rxjs'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

/** What is heard on a scope, until the scope is destroyed or nobody listens any more. */
const onScope = <Value>(
  scope: angular.IScope,
  listen: (next: (value: Value) => void) => () => void,
) =>
  new Observable<Value>((subscriber) => {
    const stop = listen((value) => subscriber.next(value))
    const forget = scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => subscriber.complete())
    return () => {
      stop()
      forget()
    }
  })

/** One listener for all subscribers; a late one gets the last value at once. */
const shareLast = <Value>() =>
  share<Value>({ connector: () => new ReplaySubject(1), resetOnComplete: false })

type Expression<Value> = string | ((scope: angular.IScope) => Value)

interface ScopeChange<Value> {
  oldValue: Value
  newValue: Value
}

export const observeOnScope = <Value>(
  scope: angular.IScope,
  expression: Expression<Value>,
  watchDeep = false,
) =>
  onScope<ScopeChange<Value>>(scope, (next) =>
    scope.$watch(
      expression as string,
      (newValue: Value, oldValue: Value) => next({ oldValue, newValue }),
      watchDeep,
    ),
  ).pipe(shareLast())

export const observeNewOnScope = <Value>(
  scope: angular.IScope,
  expression: Expression<Value>,
  watchDeep = false,
) =>
  onScope<Value>(scope, (next) =>
    scope.$watch(expression as string, (newValue: Value) => next(newValue), watchDeep),
  ).pipe(shareLast())

/** The values of an interpolated attribute. It ends only with its subscribers. */
export const observeOnAttributes = (attributes: angular.IAttributes, name: string) =>
  new Observable<string | undefined>((subscriber) => {
    const stop = attributes.$observe<string>(name, (value) => subscriber.next(value))
    return () => stop()
  }).pipe(shareLast())

/** The scope's events of a name: the event alone, or with its arguments when it has any. */
export const eventToObservable = <Value = angular.IAngularEvent>(
  scope: angular.IScope,
  eventName: string,
) =>
  onScope<Value>(scope, (next) =>
    scope.$on(eventName, (...all) => next((all.length === 1 ? all[0] : all) as Value)),
  ).pipe(share())

/** Emits once, unless the scope goes first. It starts no digest. */
export const timeoutOnScope = (scope: angular.IScope, delay: number) =>
  timer(delay).pipe(takeUntil(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY)))
