/*
 * Runs the streams on real AngularJS scopes, made by a bare `ng` injector without any module of
 * the app. The tests drive everything by hand: `$digest` picks up watched changes, `$broadcast`
 * sends events, and a fake clock runs the time-outs. Each test makes its own scope, so no watch or
 * listener carries over.
 */
import angular from 'angular'
import { describe, expect, it, vi } from 'vitest'
import {
  eventToObservable,
  observeNewOnScope,
  observeOnScope,
  timeoutOnScope,
} from './scope-streams'

const newScope = () =>
  angular.injector(['ng']).get('$rootScope').$new() as angular.IScope & Record<string, unknown>

describe('streams of a scope', () => {
  it('share one watch, tell late subscribers the last value and end with the scope', () => {
    const scope = newScope()
    const read = vi.fn(() => scope.title)
    const title$ = observeOnScope(scope, read)
    const early: unknown[] = []
    const first = title$.subscribe((change) => early.push(change))
    scope.title = 'a'
    scope.$digest()
    scope.title = 'b'
    scope.$digest()
    // AngularJS first calls a new watcher's listener with the same value on both sides, so the
    // first digest reports 'a' twice although the title was unset at the subscription.
    expect(early).toEqual([
      { oldValue: 'a', newValue: 'a' },
      { oldValue: 'a', newValue: 'b' },
    ])

    const late = { next: vi.fn(), complete: vi.fn() }
    title$.subscribe(late)
    expect(late.next).toHaveBeenCalledExactlyOnceWith({ oldValue: 'a', newValue: 'b' })
    // The late subscriber still holds the shared watch, so the completion below comes from
    // `$destroy` alone.
    first.unsubscribe()
    scope.$destroy()
    expect(late.complete).toHaveBeenCalled()
  })

  it('stop watching when the last subscriber leaves', () => {
    const scope = newScope()
    const read = vi.fn(() => 1)
    const subscription = observeNewOnScope(scope, read).subscribe()
    scope.$digest()
    subscription.unsubscribe()
    // The digest above has already called `read`; only calls after the last subscriber has left
    // may count.
    read.mockClear()
    scope.$digest()
    expect(read).not.toHaveBeenCalled()
  })

  it('give an event alone, or together with its arguments', () => {
    const scope = newScope()
    const heard: unknown[] = []
    eventToObservable<unknown>(scope, 'moved').subscribe((value) => heard.push(value))
    scope.$broadcast('moved')
    scope.$broadcast('moved', 7)
    expect(heard).toEqual([
      expect.objectContaining({ name: 'moved' }),
      [expect.objectContaining({ name: 'moved' }), 7],
    ])
  })

  it('drop a time-out when the scope is destroyed first', () => {
    vi.useFakeTimers()
    const scope = newScope()
    const next = vi.fn()
    timeoutOnScope(scope, 50).subscribe(next)
    vi.advanceTimersByTime(50)
    // The first time-out has fired by now, while this one is still pending when the scope goes.
    timeoutOnScope(scope, 50).subscribe(next)
    scope.$destroy()
    vi.advanceTimersByTime(50)
    expect(next).toHaveBeenCalledTimes(1)
    vi.useRealTimers()
  })
})
