import { catchError, switchMap } from 'rxjs'
import { stateGoPostAuth } from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { authStates, getLoginView, IN_ITS_PLACE } from '~/auth/route-states'
import { getIsAuthenticated } from '~/auth/selectors'
import { LANDING_VIEW } from '~/core-utilities/constants'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import {
  type RouteParams,
  type RouteState,
  stateChangeError,
  stateGo,
} from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { RouterStateError, stateLoadError } from '~/state/items/state-load-error'

const logger = buildLogger('epics')

interface FailedChange {
  err: unknown
  toState?: RouteState
  toParams?: RouteParams
}

/** Why a page cannot show, as its route says it. */
interface PageError {
  code?: unknown
  messageId?: unknown
  fallback?: unknown
}

const textOr = (value: unknown, otherwise: string) =>
  typeof value === 'string' ? value : otherwise

/** Where a member goes who cannot have the page that they asked for. */
function findWayOut({ toState, toParams }: FailedChange, isAuthenticated: boolean): ReduxAction[] {
  const login = stateGo(getLoginView(), undefined, IN_ITS_PLACE)
  if (!toState?.name) return [isAuthenticated ? stateGo(LANDING_VIEW) : login]
  if (toState.name === authStates.invitationRespond && toParams?.accessCode)
    return [stateGo(authStates.invitationLogin, { accessCode: toParams.accessCode }, IN_ITS_PLACE)]
  // Signing in leads on to the page.
  return isAuthenticated ? [login] : [stateGoPostAuth(toState.name, toParams), login]
}

/** Tells of every page that could not be shown, and leads to another one. */
export const onStateChangeError = injectEpic(['$toast'], (action$, store, services) =>
  action$.pipe(
    ofType(stateChangeError, stateLoadError),
    switchMap(({ payload }) => {
      const { err } = payload
      logger.error({ err }, 'onStateChangeError')
      const { code, messageId, fallback } = (err ?? {}) as PageError
      if (code !== RouterStateError.NO_DATA)
        return findWayOut(payload, getIsAuthenticated(store.getState()))
      services.$toast.showI18nMessage({
        messageId: textOr(messageId, 'state.no.data.message'),
        type: TOAST_TYPES.error,
      })
      return [stateGo(textOr(fallback, LANDING_VIEW))]
    }),
    catchError(epicErrorHandler(logger, 'onStateChangeError')),
  ),
)
