/*
 * Keeps the page that somebody wants to reach by signing in, and drops it once they give up. Both
 * epics work on the storage behind post-auth-target, from which LoginViewEpics later takes the
 * page to lead on to.
 */
import { catchError, filter, merge, tap } from 'rxjs'
import { stateGoPostAuth } from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { authStates } from '~/auth/route-states'
import { getIsAuthenticated } from '~/auth/selectors'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { onLeaveView } from '~/state/epics/view-changes'
import { actions } from './auth-modal'
import { forgetTarget, rememberTarget } from './post-auth-target'

const logger = buildLogger('epics')

const { login, mobileLogin, invitationLogin } = authStates

/**
 * A later target replaces an earlier one, as both are stored under one key. onSignupUser emits
 * this action ahead of lockSuccess and authFirebase, so that the target is there before the
 * sign-in goes on.
 */
export const onStateGoPostAuth: Epic = (action$) =>
  action$.pipe(
    ofType(stateGoPostAuth),
    tap(({ payload }) => rememberTarget(payload)),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onStateGoPostAuth')),
  )

/** Whoever closes the form, or leaves its page, has given up what it was opened for. */
export const onFormClosed: Epic = (action$, store) =>
  merge(
    action$.pipe(ofType(actions.hideModal)),
    onLeaveView(action$, [login, mobileLogin, invitationLogin]),
  ).pipe(
    filter(() => !getIsAuthenticated(store.getState())),
    tap(() => {
      // What cannot be removed still leads nobody else there.
      forgetTarget().catch(() => {})
    }),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onFormClosed')),
  )
