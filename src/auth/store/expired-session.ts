import {
  catchError,
  concat,
  defer,
  EMPTY,
  first,
  ignoreElements,
  map,
  merge,
  of,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs'
import {
  firebaseAuthSuccess,
  initAuthComplete,
  requestLogout,
  sessionExpired,
  stateGoPostAuth,
} from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { authStates, getLoginView, isOpenToAll } from '~/auth/route-states'
import { getUserId } from '~/auth/selectors'
import { hasBegunWork } from '~/core-utilities/begun-work'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { hasOpenOverlay } from '~/platform/overlay-order'
import { stateGo } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { onEnterView } from '~/state/epics/view-changes'
import type { RootState } from '~/state/root-state'
import { actions, isFormOpen } from './auth-modal'
import { ENDING_SERVICES, endSession } from './session-ends'

const logger = buildLogger('epics')

/** Leaving the page would lose what the member has begun there. */
const isAtWork = () => hasOpenOverlay() || hasBegunWork()

/**
 * Leads to the sign-in view, and from there back to the page that the member was on. Whoever is in
 * the middle of something signs in right there, and goes on.
 */
export const onSessionExpired = injectEpic(ENDING_SERVICES, (action$, store, services) => {
  const isSignedIn$ = action$.pipe(ofType(firebaseAuthSuccess), first())

  const signInHere = (state: RootState) =>
    concat(
      isFormOpen(state) ? EMPTY : of(actions.showModal({ showCloseButton: false })),
      isSignedIn$.pipe(map(() => actions.hideModal())),
    )
  const askToSignIn = () => {
    const state = store.getState()
    const { currentState, currentParams } = state.router
    if (isOpenToAll(currentState.name)) return EMPTY
    if (isAtWork()) return signInHere(state)
    const target = stateGoPostAuth(currentState.name, currentParams, getUserId(state))
    return of(target, stateGo(getLoginView()))
  }
  /** The database tells a visitor of an invitation, but this page has stopped asking it. */
  const makeRoomForVisitors = () =>
    onEnterView(action$, [authStates.invitationLogin]).pipe(
      tap(() => location.reload()),
      ignoreElements(),
      takeUntil(isSignedIn$),
    )

  return action$.pipe(
    ofType(sessionExpired),
    switchMap(({ payload }) =>
      concat(
        endSession('expiry', services, getUserId(store.getState())),
        of(initAuthComplete(payload.err, null, 'onSessionExpired')),
        merge(defer(askToSignIn), makeRoomForVisitors()),
      ),
    ),
    takeUntil(action$.pipe(ofType(requestLogout))),
    catchError(epicErrorHandler(logger, 'onSessionExpired')),
  )
})
