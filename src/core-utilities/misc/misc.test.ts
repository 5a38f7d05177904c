import angular from 'angular'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { hasBegunWork } from '~/core-utilities/begun-work'
import {
  AGREED,
  bindToExit,
  blockPerItem,
  blockPromise,
  compareStr,
  eachPromise,
  mayLeavePage,
  verifyProperties,
} from '.'
import { injectBindToExit } from './bind-to-exit'
import { buildEventBus } from './event-bus'
import { buildHashMap } from './hash-map'

/**
 * Each call creates an injector, and with it a root scope, of its own, so destroying one scope
 * does not touch another test's.
 */
const buildScope = () => angular.injector(['ng']).get('$rootScope').$new()

describe('blockPromise', () => {
  it('drops taps while the first call runs, also when that call fails', async () => {
    const save = vi.fn(() => Promise.reject(new Error('refused')))
    const blocked = blockPromise(save)
    const results = [blocked(), blocked(), blocked()]
    expect(results.slice(1)).toEqual([undefined, undefined])
    await expect(results[0]).rejects.toThrow('refused')
    // The first rejection has lifted the block, so this call runs `save` a second time. The empty
    // catch keeps its rejection from being reported as unhandled.
    blocked()?.catch(() => {})
    expect(save).toHaveBeenCalledTimes(2)
  })

  it('gives plain values back, and turns an exception into a rejection', async () => {
    const count = blockPromise(
      function (this: { start: number }, more: number) {
        if (more < 0) throw new Error('negative')
        return this.start + more
      },
      { start: 1 },
    )
    expect([count(1), count(2)]).toEqual([2, 3])
    await expect(count(-1)).rejects.toThrow('negative')
    // Shows that an exception thrown synchronously lifts the block as well.
    expect(count(1)).toBe(2)
  })

  it('keeps no row waiting for another', () => {
    // The promise never settles, so both rows stay blocked: the second tap on `a` is dropped,
    // while `b` still goes through.
    const resend = vi.fn((_row?: object | null) => new Promise(() => {}))
    const blocked = blockPerItem(resend)
    const [a, b] = [{}, {}]
    for (const row of [a, b, a]) blocked(row)
    expect(resend.mock.calls).toEqual([[a], [b]])
  })
})

describe('bindToExit', () => {
  type Hook = (transition: object) => unknown
  // Just the two methods that the guard reads from a transition.
  const transitionWith = (options = {}) => ({ redirectedFrom: () => null, options: () => options })
  let startNavigation: (options?: object) => unknown
  let start: Hook
  let finish: Hook
  const stopGuarding = vi.fn()
  const confirm = vi.fn()

  beforeEach(() => {
    vi.stubGlobal('confirm', confirm)
    stopGuarding.mockClear()
    const $transitions = {
      onStart(_: object, hook: Hook) {
        start = hook
        startNavigation = (options) => hook(transitionWith(options))
        return stopGuarding
      },
      onFinish(_: object, hook: Hook) {
        finish = hook
        return stopGuarding
      },
    }
    // `bindToExit` takes `$transitions` from module state, so this has to run before a screen is
    // bound.
    injectBindToExit({ get: () => $transitions } as never)
  })

  it('keeps the user on a screen with unsaved changes when they wish to stay', () => {
    const onExit = vi.fn()
    const scope = buildScope()
    let isDirty = true
    bindToExit(scope, () => isDirty, onExit)

    confirm.mockReturnValueOnce(false)
    expect(startNavigation()).toBe(false)
    expect(onExit).not.toHaveBeenCalled()

    confirm.mockReturnValueOnce(true)
    expect(startNavigation()).not.toBe(false)
    // Besides testing a clean exit, this leaves the guard harmless: the scope is not destroyed
    // here, so later calls of `mayLeavePage` still ask it.
    isDirty = false
    startNavigation()
    // `onExit` ran for the agreed exit and the clean one; the user was asked on the two dirty
    // attempts.
    expect([onExit.mock.calls.length, confirm.mock.calls.length]).toEqual([2, 2])
  })

  it.each([
    ['asks once more about nothing', true, true],
    ['asks about what was begun meanwhile', false, false],
  ])('%s when the page arrives that was asked for', (_what, isDirtyBefore, mayArrive) => {
    // The flag is also the user's answer. In the first case the question comes at the start and is
    // agreed to; in the second it comes at the finish and is refused.
    confirm.mockReset().mockReturnValueOnce(isDirtyBefore)
    const scope = buildScope()
    let isDirty = isDirtyBefore
    bindToExit(scope, () => isDirty)
    // One object serves both hooks, because the guard recognises an answered transition by
    // identity.
    const transition = transitionWith()
    expect(start(transition)).toBeUndefined()
    isDirty = true
    expect(finish(transition) !== false).toBe(mayArrive)
    expect(confirm).toHaveBeenCalledOnce()
    scope.$destroy()
  })

  it('asks once where the record of the next page is chosen before the page changes', () => {
    confirm.mockReset().mockReturnValueOnce(false).mockReturnValue(true)
    const scope = buildScope()
    bindToExit(scope, () => true)
    // The entries are evaluated in order: the first question is refused, the second agreed to, and
    // the navigation marked `AGREED` passes without a third.
    expect([mayLeavePage(), mayLeavePage(), startNavigation(AGREED)]).toEqual([
      false,
      true,
      undefined,
    ])
    expect(confirm).toHaveBeenCalledTimes(2)
    scope.$destroy()
    // The end of the scope has removed its guard, so nobody is asked although the screen is still
    // dirty.
    expect(mayLeavePage()).toBe(true)
    expect(confirm).toHaveBeenCalledTimes(2)
  })

  it('asks neither from a page that was left nor after the end of its scope', () => {
    confirm.mockReset().mockReturnValue(false)
    const page = buildScope()
    // `dispatchEvent` gives false when a listener called `preventDefault`, which works on a
    // cancelable event alone. So false means that the browser would ask.
    const leave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
    bindToExit(page.$new(), () => true)
    expect([leave(), hasBegunWork()]).toEqual([false, true])
    // The guard is bound to a child scope while its parent is suspended, so this also tests the
    // climb through `$parent`.
    page.$suspend()
    expect([leave(), hasBegunWork(), startNavigation()]).toEqual([true, false, undefined])
    // Resumed first, so that the last check depends on the destroyed scope and not on the
    // suspension.
    page.$resume()
    page.$destroy()
    expect(leave()).toBe(true)
    // Once for the start hook and once for the finish hook.
    expect(stopGuarding).toHaveBeenCalledTimes(2)
  })
})

describe('eachPromise', () => {
  // Adds up as it goes: from 0, the list 1, 2, 3 gives 1, then 1 + 2 = 3, then 3 + 3 = 6.
  const add = async (value: unknown, _key: unknown, _all: unknown, previous: unknown) =>
    Number(value) + Number(previous)

  it.each([
    [
      [1, 2, 3],
      [1, 3, 6],
    ],
    [
      { a: 1, b: 2 },
      { a: 1, b: 3 },
    ],
    ['12', [1, 3]],
    [[], []],
  ])('runs over %j step by step', async (collection, sums) => {
    expect(await eachPromise(collection, add, 0)).toEqual(sums)
  })

  it('fails with a step that fails, and refuses what cannot be walked', async () => {
    // A failing step rejects the promise, whereas the unusable arguments below throw before there
    // is one, hence the wrapping functions.
    await expect(eachPromise([1], () => Promise.reject(new Error('step')))).rejects.toThrow('step')
    expect(() => eachPromise('', add)).toThrow('must pass a collection to iterate over. received ')
    expect(() => eachPromise([1], 1 as never)).toThrow('must pass a callback function. received ')
    expect(() => eachPromise(7, add)).toThrow('must pass a valid collection')
  })
})

it('compares texts and names missing members', () => {
  expect([compareStr('Alpha', 'PH'), compareStr(12, ''), compareStr('a', 'b')]).toEqual([
    true,
    true,
    false,
  ])
  // An id of 0 is a value like any other, not a missing one.
  expect(verifyProperties({ id: 0 }, ['id'])).toBe(true)
  expect(() => verifyProperties({}, ['email'], 'user')).toThrow('Expected user.email to exist!')
  expect(() => verifyProperties({}, ['email'])).toThrow('Expected object.email to exist!')
})

describe('the event bus', () => {
  it('reaches every listener until it or its scope ends, past one that fails', () => {
    const report = vi.fn()
    const bus = buildEventBus(report as never)
    const scope = buildScope()
    const heard: unknown[] = []
    // Registered ahead of the working listener, so that the failure comes first and the second one
    // must still be reached.
    const stop = bus.on('saved', () => {
      throw new Error('broken')
    })
    bus.on('saved', (event, payload) => heard.push(event.name, payload), scope)
    bus.broadcast('saved', 1)
    expect(heard).toEqual(['saved', 1])
    expect(report).toHaveBeenCalledOnce()
    stop()
    scope.$destroy()
    bus.broadcast('saved', 2)
    // Both counts are unchanged by the second broadcast: `heard` holds the name and payload of the
    // first, and `report` its single failure.
    expect([heard.length, report.mock.calls.length]).toEqual([2, 1])
  })
})

it('gives every value a key of its own', () => {
  const { hashKey } = buildHashMap()
  const object = {}
  // Look-alikes such as null and 'null', or 1 and '1', are told apart by the type in front of the
  // key; the objects and the function by their numbers.
  const values = [object, {}, [], () => 1, null, undefined, 'null', 1, '1', true, 'true']
  expect(new Set(values.map(hashKey)).size).toBe(values.length)
  expect(hashKey(object)).toBe(hashKey(object))
})
