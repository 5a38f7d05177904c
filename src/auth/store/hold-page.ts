import { isOpenToAll } from '~/auth/route-states'
import { getIsAuthenticated, getUserId } from '~/auth/selectors'
import { injectable } from '~/platform/services'
import type { RootState } from '~/state/root-state'
import { isFormOpen } from './auth-modal'

const isSigningInAgain = (state: RootState) =>
  getUserId(state) !== null && !getIsAuthenticated(state) && isFormOpen(state)

/**
 * Where a session has run out in the middle of something, the sign-in opens above the page. The page
 * stays below it: neither the way back nor the address leads on to others of the member's pages.
 */
export const holdPageBelowSignIn = injectable(
  ['$transitions', '$state', '$ngRedux'],
  ($transitions, $state, $ngRedux) => {
    $transitions.onBefore({}, () =>
      isOpenToAll($state.current.name) || !isSigningInAgain($ngRedux.getState())
        ? undefined
        : false,
    )
  },
)
