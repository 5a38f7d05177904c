/*
 * Subscribes to the address changes first and then starts loading the stored state, both as soon
 * as the service is built. Each change is dispatched as an action with the arguments of its event,
 * whether or not the state has arrived.
 */
import { onLocationChangeStart, onLocationChangeSuccess } from '~/app/navigation/location-actions'
import { rootLogger } from '~/core-utilities/logging/logger'
import { loadState } from '~/globals/persisted-state'
import { injectable } from '~/platform/services'
import type { StoredState } from '~/state/persistence'

declare module '~/platform/services' {
  interface Services {
    ReduxBootstrapper: { loaded(): Promise<StoredState | null> }
  }
}

/** Loads the stored state into the store, and mirrors the page's address there. */
export const buildReduxBootstrapper = injectable(
  ['$rootScope', '$ngRedux'],
  ($rootScope, $ngRedux) => {
    $rootScope.$on('$locationChangeStart', (...change: Parameters<typeof onLocationChangeStart>) =>
      $ngRedux.dispatch(onLocationChangeStart(...change)),
    )
    $rootScope.$on(
      '$locationChangeSuccess',
      (...change: Parameters<typeof onLocationChangeStart>) =>
        $ngRedux.dispatch(onLocationChangeSuccess(...change)),
    )
    // Loading starts once, here, and each call of loaded() gets this same promise. A failure
    // becomes null, so waiting for it does not throw.
    const loaded = loadState($ngRedux).catch((err) => {
      rootLogger.error({ err }, 'Failed to initialize redux-storage')
      return null
    })
    return { loaded: () => loaded }
  },
)
