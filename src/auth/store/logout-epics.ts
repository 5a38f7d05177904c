import type angular from 'angular'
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
import { logoutError, logoutSuccess, requestLogout } from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { getLoginView } from '~/auth/route-states'
import { getUserId } from '~/auth/selectors'
import { loadFreshPage } from '~/core-utilities/fresh-page'
import { wipeDevice } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { stateGo } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'

const logger = buildLogger('epics')

const LONGEST_PUSH_WAIT = 2500
const RELOAD_DELAY = 1500

/** The push service comes with the notifications. */
interface PushService {
  disablePush(userId: string): PromiseLike<unknown>
}

/** Takes the device off the member's list, for as long as a logout can wait. */
function endPush($injector: angular.auto.IInjectorService, userId: string | null) {
  if (!userId || !$injector.has('mobilePushService')) return of(null)
  const service = $injector.get<PushService>('mobilePushService')
  return race(
    defer(() => service.disablePush(userId)).pipe(catchError(() => of(null))),
    timer(LONGEST_PUSH_WAIT),
  )
}

/** Ends the member's use of the app on this device, which keeps nothing of them. */
export const onLogoutUser = injectEpic(
  ['$injector', '$viewSwitcher', 'FirebaseUtil', 'audioNotificationService'],
  (action$, store, services) =>
    action$.pipe(
      ofType(requestLogout),
      switchMap(() => {
        services.audioNotificationService.playLogout().catch(() => {})
        try {
          services.$viewSwitcher.clearCache()
        } catch (err) {
          // The pages go with the reload at the latest.
          logger.warn({ err }, 'onLogoutUser')
        }
        return endPush(services.$injector, getUserId(store.getState()))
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
          tap(loadFreshPage),
          mergeMap(() => EMPTY),
        ),
      ),
    ),
    catchError(epicErrorHandler(logger, 'onLogoutSuccess')),
  )
