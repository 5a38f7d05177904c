import { catchError, concat, EMPTY, merge, mergeMap, of, switchMap, tap, timer } from 'rxjs'
import { logoutError, logoutSuccess, requestLogout } from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { getLoginView } from '~/auth/route-states'
import { getUserId } from '~/auth/selectors'
import { loadFreshPage } from '~/core-utilities/fresh-page'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { stateGo } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { ENDING_SERVICES, endSession } from './session-ends'

const logger = buildLogger('epics')

const RELOAD_DELAY = 1500

/** Ends the member's use of the app on this device. */
export const onLogoutUser = injectEpic(ENDING_SERVICES, (action$, store, services) =>
  action$.pipe(
    ofType(requestLogout),
    switchMap(() =>
      concat(endSession('logout', services, getUserId(store.getState())), of(logoutSuccess())).pipe(
        catchError((err) => of(logoutError(err))),
      ),
    ),
    catchError(epicErrorHandler(logger, 'onLogoutUser')),
  ),
)

/** Only a new page is rid of all that the old one holds in memory, also when the logout failed. */
export const onLogoutSuccess: Epic = (action$) =>
  action$.pipe(
    ofType(logoutSuccess, logoutError),
    switchMap(() =>
      merge(
        of(stateGo(getLoginView())),
        timer(RELOAD_DELAY).pipe(
          tap(loadFreshPage),
          mergeMap(() => EMPTY),
        ),
      ),
    ),
    catchError(epicErrorHandler(logger, 'onLogoutSuccess')),
  )
