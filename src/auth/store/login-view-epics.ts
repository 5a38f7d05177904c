import {
  catchError,
  concat,
  defer,
  delay,
  filter,
  map,
  of,
  startWith,
  switchMap,
  takeUntil,
} from 'rxjs'
import { assignUserToModel } from '~/app/model/actions'
import { getUser } from '~/app/model/selectors'
import { userStates } from '~/app/navigation/state-names'
import { requestLogout } from '~/auth/actions'
import { authStates, IN_ITS_PLACE } from '~/auth/route-states'
import { getIsAuthenticated, getUserId } from '~/auth/selectors'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { MissingScreens } from '~/platform/pages/screens'
import { stateChangeError, stateChangeSuccess, stateGo } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { onEnterView, onLeaveView } from '~/state/epics/view-changes'
import { actions, isFormOpen } from './auth-modal'
import { takeTarget } from './post-auth-target'

const { login, mobileLogin } = authStates

/** In ms. */
const BETWEEN_TRIES = 5000

/** Opens and closes the sign-in dialog with its page, and sends those who have signed in on. */
export class LoginViewEpics extends AbstractEpics {
  constructor(options: { logger: Logger }) {
    super(options)
    this.addEpics([
      this.onUserAndLoginView,
      this.onLoginViewShowModal,
      this.onLeaveLoginViewHideModal,
    ])
  }

  onUserAndLoginView = injectEpic(['$state'], (action$, store, services) =>
    onEnterView(action$, [login, mobileLogin]).pipe(
      switchMap(() =>
        concat(
          // Whose session has run out is still known, but has to sign in again.
          defer(() => of(getIsAuthenticated(store.getState()) && getUser(store.getState()))),
          action$.pipe(
            ofType(assignUserToModel),
            map(({ payload }) => payload.user),
          ),
        ).pipe(
          filter(Boolean),
          switchMap(() => takeTarget(getUserId(store.getState()))),
          map((target) =>
            target && services.$state.get(target.toState)
              ? stateGo(target.toState, target.toParams, IN_ITS_PLACE)
              : stateGo(userStates.home, undefined, IN_ITS_PLACE),
          ),
          // The line may break before the page's code has come, and nothing else leads on from here.
          switchMap((go) =>
            action$.pipe(
              ofType(stateChangeError),
              filter(({ payload }) => payload.err instanceof MissingScreens),
              delay(BETWEEN_TRIES),
              map(() => go),
              startWith(go),
            ),
          ),
          takeUntil(action$.pipe(ofType(stateChangeSuccess))),
        ),
      ),
      // A logout ends on this view too, while the member is still in memory.
      takeUntil(action$.pipe(ofType(requestLogout))),
      catchError(epicErrorHandler(this.logger, 'onUserAndLoginView')),
    ),
  )

  onLoginViewShowModal: Epic = (action$, store) =>
    onEnterView(action$, [login]).pipe(
      filter(() => !getIsAuthenticated(store.getState())),
      map(() => actions.showModal()),
      catchError(epicErrorHandler(this.logger, 'onLoginViewShowModal')),
    )

  onLeaveLoginViewHideModal: Epic = (action$, store) =>
    onLeaveView(action$, [login]).pipe(
      filter(() => isFormOpen(store.getState())),
      map(() => actions.hideModal()),
      catchError(epicErrorHandler(this.logger, 'onLeaveLoginViewHideModal')),
    )
}
