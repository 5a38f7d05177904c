/*
 * Runs runInjector's run block on a small AngularJS injector and calls mockInjector with plain
 * records in place of services, covering the order of start-up and the refusals of malformed
 * input.
 */
import angular from 'angular'
import { expect, it, vi } from 'vitest'
import type { ServiceName } from '~/platform/services'
import { mockInjector, runInjector } from './injector'

it('gives a module its services at once, and constructs it when the app has started', async () => {
  let open = () => {}
  const gate = new Promise<void>((resolve) => {
    // Kept outside the promise so that the test decides when start-up is over.
    open = resolve
  })
  const provide = ($provide: angular.auto.IProvideService) => {
    $provide.value('AppBootstrapper', { loaded: () => gate })
    $provide.value('$toast', 'the toasts')
  }
  provide.$inject = ['$provide']
  const target = {
    $inject: ['$toast'] as const satisfies ServiceName[],
    dependencies: undefined,
    postConstruct: vi.fn(),
  }
  angular.injector(['ng', provide]).invoke(runInjector(target) as never)
  expect(target.dependencies).toEqual({ $toast: 'the toasts' })
  expect(target.postConstruct).not.toHaveBeenCalled()
  open()
  // The run block attached its callback to this promise earlier, so that one has run when the test
  // goes on.
  await gate
  expect(target.postConstruct).toHaveBeenCalledOnce()
})

it('refuses a module that names no services', () => {
  expect(() => runInjector({} as never)).toThrow('missing required $inject!')
})

const join = (...values: string[]) => values.join('+')

it('calls what is injected with values in place of services', () => {
  expect(mockInjector(['a', 'b', join], { b: 'B', a: 'A' })).toBe('A+B')
  expect(mockInjector(join, {})).toBe('')
})

// The name `toString` is refused although `{}` inherits it: a mock has to be the record's own
// property.
it.each([
  [7, 'Expected Function or Array and received number: 7'],
  [[], 'Array length must be at least 1'],
  [['a'], 'Expected last item to be a Function and received string'],
  [['a', 7, join], 'Received 1 of 2 valid items.'],
  [['toString', join], 'Missing required mock "toString"'],
])('refuses %j', (injector, message) => {
  expect(() => mockInjector(injector, {})).toThrow(message)
})
