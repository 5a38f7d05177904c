/*
 * Builds the bootstrapper with a real $rootScope, a store that only collects actions, and a stored
 * state that fails to load. It shows that address changes reach the store regardless, and that the
 * failure is logged.
 */
import angular from 'angular'
import { expect, it, vi } from 'vitest'
import { rootLogger } from '~/core-utilities/logging/logger'
import type { ReduxAction } from '~/state/action'
import { buildReduxBootstrapper } from './redux-bootstrapper'

/**
 * Calls of vi.mock move above the imports, so the mock they use has to be hoisted as well.
 */
const loadState = vi.hoisted(() => vi.fn())
vi.mock('~/globals/persisted-state', () => ({ loadState }))

it('mirrors the address while the stored state loads, and opens the gate when that fails', async () => {
  const logError = vi.spyOn(rootLogger, 'error').mockReturnValue()
  loadState.mockRejectedValue('The disk is gone')
  const actions: ReduxAction[] = []
  const $ngRedux = { dispatch: (action: ReduxAction) => actions.push(action) }
  const $rootScope = angular.injector(['ng']).get('$rootScope')
  const bootstrapper = buildReduxBootstrapper($rootScope, $ngRedux as never)

  $rootScope.$broadcast('$locationChangeStart', '#/new', '#/old')
  expect(actions).toMatchObject([
    { type: '@@ng/$locationChangeStart', payload: { newUrl: '#/new', oldUrl: '#/old' } },
  ])
  // The rejection arrives as null, so whoever waits for the state can go on.
  expect(await bootstrapper.loaded()).toBeNull()
  expect(logError).toHaveBeenCalledWith(
    { err: 'The disk is gone' },
    'Failed to initialize redux-storage',
  )
})
