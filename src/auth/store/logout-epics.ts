import {
  catchError,
  defer,
  EMPTY,
  map,
  merge,
  mergeMap,
  of,
  race,
  switchMap,
  tap,
  timer,
} from 'rxjs'
import { wipeDevice } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { stateGo } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { logoutError, logoutSuccess, requestLogout } from '../actions'
import { findService } from '../later-services'
import { logger } from '../logger'
import { getLoginView } from '../route-states'
import { getUserId } from '../selectors'

const LONGEST_PUSH_WAIT = 2500
const RELOAD_DELAY = 1500

/** What comes before the wipe may fail, but not hold it up. */
function attempt(action: () => unknown) {
  try {
    action()
  } catch (err) {
    logger.warn({ err }, 'onLogoutUser')
  }
}

/** Ends the member's use of the app on this device, which keeps nothing of them. */
export const onLogoutUser = injectEpic(
  ['$injector', '$viewSwitcher', 'FirebaseUtil'],
  (action$, store, services) =>
    action$.pipe(
      ofType(requestLogout),
      switchMap(() => {
        const { $injector, $viewSwitcher } = services
        attempt(() => findService($injector, 'audioNotificationService')?.playLogout())
        attempt(() => $viewSwitcher.clearCache())
        const userId = getUserId(store.getState())
        const push = userId && findService($injector, 'mobilePushService')
        const pushEnded$ = push
          ? defer(() => push.disablePush(userId)).pipe(catchError(() => of(null)))
          : of(null)
        return race(pushEnded$, timer(LONGEST_PUSH_WAIT))
      }),
      switchMap(() =>
        defer(() => {
          wipeDevice()
          return services.FirebaseUtil.signOut()
        }).pipe(
          map(() => logoutSuccess()),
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
          tap(() => location.reload()),
          mergeMap(() => EMPTY),
        ),
      ),
    ),
    catchError(epicErrorHandler(logger, 'onLogoutSuccess')),
  )
