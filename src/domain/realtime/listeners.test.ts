/*
 * Tests the life of a listener, then the events of an observable array. The first part uses a
 * small listener whose source is two static members, so that a test can count open subscriptions
 * and send values by hand. The second part records what an array tells its listeners and compares
 * that with its final content.
 */
import { describe, expect, it, vi } from 'vitest'
import { AbstractEventListener, type ListenerOptions } from './event-listener'
import { FirebaseListener } from './firebase-listener'
import { ObservableArray } from './observable-array'
import { ObservableArrayListener } from './observable-array-listener'

/** Listens to a source that replays its last value and then tells what it is told. */
class TestListener extends AbstractEventListener<[value: unknown], object> {
  /**
   * Counts open subscriptions over all instances and tests, so a test that leaves listeners open
   * affects the count of the next.
   */
  static subscribed = 0
  /**
   * Reaches the listener that subscribed last, and still points to it after it has ended.
   */
  static send = (_value: unknown) => {}

  constructor(callback: (value: unknown) => void, options: ListenerOptions = {}, first?: unknown) {
    super({
      ...options,
      className: 'TestListener',
      reference: {},
      eventType: 'value',
      callback,
      subscribe: (receive) => {
        TestListener.subscribed += 1
        TestListener.send = receive
        // Replays before the function that ends the subscription has been returned, which is the
        // case that `resume` has to handle.
        if (first !== undefined) receive(first)
        return () => {
          TestListener.subscribed -= 1
        }
      },
      hasValue: Boolean,
    })
  }
}

describe('a listener', () => {
  it('subscribes once, pauses, resumes, and ends for good', () => {
    const listener = new TestListener(() => {}, { start: false })
    // Pausing a listener that never started is allowed; it has nothing to end.
    listener.pause()
    expect([listener.isActive(), TestListener.subscribed]).toEqual([false, 0])
    const end = listener.start()
    // A second start gives the same function and adds no subscription.
    expect([listener.start(), TestListener.subscribed]).toEqual([end, 1])
    listener.pause()
    expect(TestListener.subscribed).toBe(0)
    listener.resume()
    end()
    expect([listener.isActive(), listener.isAlive(), TestListener.subscribed]).toEqual([
      false,
      false,
      0,
    ])
    const message = 'TestListener: This listener has been destroyed and cannot be resumed!'
    // The methods read private fields, so they need the listener as `this` to get as far as the
    // expected error.
    for (const use of [listener.start, listener.pause, listener.resume])
      expect(() => use.call(listener)).toThrow(message)
  })

  it('numbers all listeners in one row, and keeps a given id', () => {
    const first = new TestListener(() => {})
    const second = new ObservableArrayListener<string, 'element_added'>(
      new ObservableArray(),
      'element_added',
      () => {},
    )
    // Both classes take their number from the one counter of the base module, so nothing may
    // create a listener without an id between these two.
    expect(second.id).toBe(Number(first.id) + 1)
    expect(new TestListener(() => {}, { id: 'mine' }).id).toBe('mine')
    // Private fields are no properties, so enumeration finds none.
    expect(Object.keys(first)).toEqual([])
  })

  it('ends itself after the first value when it binds once, even while it subscribes', () => {
    // The listeners of the test before are still subscribed, so the count begins anew.
    TestListener.subscribed = 0
    const callback = vi.fn()
    const listener = new TestListener(callback, { bindOnce: true })
    // 0 and false reach the callback but don't count as values; 'here' does, and ends the
    // listener.
    for (const value of [0, false, 'here']) TestListener.send(value)
    expect([callback.mock.calls, listener.isAlive()]).toEqual([[[0], [false], ['here']], false])
    // The replayed value ends this listener inside its own `subscribe`. The count still returns to
    // 0, because `resume` then calls the function it has just received.
    expect(new TestListener(callback, { bindOnce: true }, 'at once').isAlive()).toBe(false)
    expect(TestListener.subscribed).toBe(0)
  })

  it('refuses a wrong source or callback', () => {
    expect(() => new TestListener(null as never)).toThrow(
      'TestListener: callback must be a function!',
    )
    expect(() => new FirebaseListener('a/b' as never, 'value', () => {})).toThrow(
      'FirebaseListener: reference must be a valid Firebase reference!',
    )
    expect(() => new ObservableArrayListener({} as never, 'element_added', () => {})).toThrow(
      'ObservableArrayListener: reference must be a valid ObservableArray!',
    )
  })
})

describe('an observable array', () => {
  // Records events as name, then arguments. `slice(8)` cuts off `element_`, which leaves `added`,
  // `updated` or `removed`.
  const watch = (array: ObservableArray<string>) => {
    const events: unknown[] = []
    for (const event of ['element_added', 'element_updated', 'element_removed'] as const)
      array.addListener(event, (...args: unknown[]) => events.push([event.slice(8), ...args]))
    // Drops the elements replayed on joining. The list is emptied in place because the callbacks
    // hold on to it.
    events.length = 0
    return events
  }

  // A row holds the name, the change, its result, the events and the content left. Removed
  // elements are told with the positions they had before the change: `splice(1, 2, 'x')` tells 1
  // and 2, and then the new element at 1. `empty` goes from the end, so its positions fall from 3
  // to 0.
  it.each<[string, (array: ObservableArray<string>) => unknown, unknown, unknown[], string]>([
    [
      'push',
      (array) => array.push('x', 'y'),
      6,
      [
        ['added', 'x', 4],
        ['added', 'y', 5],
      ],
      'abcdxy',
    ],
    ['pop', (array) => array.pop(), 'd', [['removed', 'd', 3]], 'abc'],
    ['shift', (array) => array.shift(), 'a', [['removed', 'a', 0]], 'bcd'],
    [
      'unshift',
      (array) => array.unshift('x', 'y'),
      6,
      [
        ['added', 'x', 0],
        ['added', 'y', 1],
      ],
      'xyabcd',
    ],
    [
      'splice',
      (array) => array.splice(1, 2, 'x'),
      ['b', 'c'],
      [
        ['removed', 'b', 1],
        ['removed', 'c', 2],
        ['added', 'x', 1],
      ],
      'axd',
    ],
    ['set', (array) => array.set(1, 'x'), undefined, [['updated', 'x', 'b', 1]], 'axcd'],
    ['set the same', (array) => array.set(1, 'b'), undefined, [], 'abcd'],
    ['set at the end', (array) => array.set(4, 'x'), undefined, [['added', 'x', 4]], 'abcdx'],
    [
      'empty',
      (array) => array.empty(),
      undefined,
      [
        ['removed', 'd', 3],
        ['removed', 'c', 2],
        ['removed', 'b', 1],
        ['removed', 'a', 0],
      ],
      '',
    ],
  ])('tells what %s changes', (_name, change, result, told, left) => {
    const array = new ObservableArray(['a', 'b', 'c', 'd'])
    const events = watch(array)
    expect(change(array)).toEqual(result)
    expect([events, array.join('')]).toEqual([told, left])
  })

  it('replays its elements to each new listener, and at each resume', () => {
    const callback = vi.fn()
    const array = new ObservableArray(['a', 'b'])
    const listener = new ObservableArrayListener(array, 'element_added', callback)
    listener.pause()
    listener.resume()
    // Flattened, the calls read as value and position in turn: two elements at the start and the
    // same two after the resume.
    expect(callback.mock.calls.flat()).toEqual(['a', 0, 'b', 1, 'a', 0, 'b', 1])
    listener.destroy()
    expect(array.hasListeners('element_added')).toBe(false)
  })

  it('is closed, and equals an array of the very same elements', () => {
    const array = new ObservableArray(['a'])
    // `Object.assign` throws when the target refuses a new property.
    expect(() => Object.assign(array, { more: 1 })).toThrow()
    expect(array.equals(new ObservableArray(['a']))).toBe(true)
    // A plain array with the same element is not equal, and neither is null.
    expect([['a'], null, new ObservableArray(['b'])].map((other) => array.equals(other))).toEqual([
      false,
      false,
      false,
    ])
    expect(() => array.addListener('value' as never, () => {})).toThrow(
      'ObservableArray: Invalid event value',
    )
  })
})
