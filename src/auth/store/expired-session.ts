import {
  catchError,
  concat,
  EMPTY,
  exhaustMap,
  first,
  map,
  of,
  startWith,
  switchMap,
  takeUntil,
} from 'rxjs'
import {
  firebaseAuthSuccess,
  initAuthComplete,
  requestLogout,
  sessionExpired,
  stateGoPostAuth,
} from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { authStates, getLoginView } from '~/auth/route-states'
import { getUserId } from '~/auth/selectors'
import { hasBegunWork } from '~/core-utilities/begun-work'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { hasOpenOverlay } from '~/platform/overlay-order'
import { stateChangeSuccess, stateGo } from '~/platform/router-store'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { isInView } from '~/state/epics/view-changes'
import { actions } from './auth-modal'

const logger = buildLogger('epics')

/** Leaving the page would lose what the member has begun there. */
const isAtWork = () => hasOpenOverlay() || hasBegunWork()

/**
 * Leads to the sign-in view, and from there back to the page that the member was on. Whoever is in
 * the middle of something signs in right there, and goes on.
 */
export const onSessionExpired: Epic = (action$, store) => {
  const isSignedIn$ = action$.pipe(ofType(firebaseAuthSuccess), first())

  const signInHere = () =>
    concat(
      of(actions.showModal({ showCloseButton: false })),
      isSignedIn$.pipe(map(() => actions.hideModal())),
    )
  const askToSignIn = () => {
    const state = store.getState()
    const { currentState, currentParams } = state.router
    if (isInView(state.router, Object.values(authStates))) return EMPTY
    if (isAtWork()) return signInHere()
    const target = stateGoPostAuth(currentState.name, currentParams, getUserId(state))
    return of(target, stateGo(getLoginView()))
  }

  return action$.pipe(
    ofType(sessionExpired),
    switchMap(({ payload }) =>
      concat(
        of(initAuthComplete(payload.err, null, 'onSessionExpired')),
        action$.pipe(
          ofType(stateChangeSuccess),
          startWith(null),
          takeUntil(isSignedIn$),
          exhaustMap(askToSignIn),
        ),
      ),
    ),
    takeUntil(action$.pipe(ofType(requestLogout))),
    catchError(epicErrorHandler(logger, 'onSessionExpired')),
  )
}
