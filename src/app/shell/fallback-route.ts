import { getLoginView } from '~/auth/route-states'
import { getIsAuthenticated } from '~/auth/selectors'
import { LANDING_VIEW } from '~/core-utilities/constants'
import { stateGo } from '~/platform/router-store'
import { injectable } from '~/platform/services'

/** An address without a page leads home, or to the sign-in, which leads on. */
export const leadAstrayHome = injectable(
  ['$urlService', '$state', '$ngRedux', '$exceptionHandler'],
  ($urlService, $state, $ngRedux, $exceptionHandler) => {
    // So does a button or a stored way back whose page is not there.
    $state.onInvalid(() => $state.target(LANDING_VIEW))
    $urlService.rules.otherwise(() => {
      console.warn(`bad path "${$urlService.url()}", rerouting`)
      try {
        const isSignedIn = getIsAuthenticated($ngRedux.getState())
        // The bad address goes from the history too, or the way back would end here for ever.
        const options = { location: 'replace' }
        $ngRedux.dispatch(stateGo(isSignedIn ? LANDING_VIEW : getLoginView(), undefined, options))
      } catch (error) {
        $exceptionHandler(error, 'Router.otherwise: Failed to handle router exception')
      }
    })
  },
)
