import {
  catchError,
  combineLatest,
  defer,
  EMPTY,
  filter,
  first,
  interval,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  skip,
  startWith,
  switchMap,
  take,
  takeUntil,
  timer,
  withLatestFrom,
} from 'rxjs'
import { onLocationChangeStart } from '~/app/navigation/location-actions'
import {
  authFirebase,
  initAuthComplete,
  requestLogout,
  sessionExpired,
  tokenRefreshed,
} from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { getApiToken } from '~/auth/selectors'
import { EXPIRED, getTokenStatus, loadRefreshToken, MIN, VALID } from '~/auth/tokens'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { inView$ } from '~/core-utilities/page-life'
import { serverNow } from '~/core-utilities/server-time'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { getOnline$ } from '~/state/server/online-stream'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { loginUserRequest, refreshUserRequest } from './requests'

const logger = buildLogger('epics')

const LONGEST_TIMER = 2 ** 31 - 1

/** A browser's own timer fires at once when it is to wait for more than 24 days. */
export const waitUntil = (moment: number): Observable<unknown> =>
  defer(() => {
    const left = moment - serverNow()
    return left > LONGEST_TIMER
      ? timer(LONGEST_TIMER).pipe(switchMap(() => waitUntil(moment)))
      : timer(Math.max(left, 0))
  })

/** Asks for new tokens, or does what is left to do without a refresh token. */
export const refreshOr = (otherwise: Observable<ReduxAction>): Observable<ReduxAction> =>
  isPhoneBuild()
    ? defer(loadRefreshToken).pipe(
        catchError(() => of(null)),
        mergeMap((refreshToken) =>
          refreshToken ? of(refreshUserRequest.actions.sendRequest({ refreshToken })) : otherwise,
        ),
      )
    : otherwise

/** Without a network nobody could sign in again, and the app works with what the device holds. */
const endSession$ = getOnline$().pipe(
  first(Boolean),
  map(() => sessionExpired()),
)

export const onExpired = () => refreshOr(endSession$)
export const onExpiringSoon = () => refreshOr(EMPTY)

/** While a device sleeps, the timers of its pages sleep too. */
const comesBack$ = inView$.pipe(skip(1), filter(Boolean))

/** A phone that was refused new tokens goes on asking while its member is to sign in again. */
const whileSignedOut = (action$: Observable<ReduxAction>) =>
  action$.pipe(
    ofType(sessionExpired),
    switchMap(() =>
      interval(MIN).pipe(
        takeUntil(action$.pipe(ofType(loginUserRequest.actions.sendRequest, authFirebase))),
      ),
    ),
  )

/**
 * Looks at the API token whenever the member moves or comes back to the app, and whenever the server can
 * be reached again.
 * New tokens are given a minute, or a device whose clock is ahead would ask without end.
 */
export const onTestTokenExpiration: Epic = (action$, store) =>
  combineLatest([
    merge(
      action$.pipe(ofType(onLocationChangeStart, pingServerSuccess)),
      comesBack$,
      whileSignedOut(action$),
    ),
    action$.pipe(ofType(initAuthComplete), take(1)),
  ]).pipe(
    withLatestFrom(action$.pipe(ofType(tokenRefreshed), map(serverNow), startWith(0))),
    filter(([, refreshed]) => serverNow() - refreshed >= MIN),
    switchMap(() => {
      const status = getTokenStatus(getApiToken(store.getState()))
      if (status === EXPIRED) return onExpired()
      return status === VALID ? EMPTY : onExpiringSoon()
    }),
    takeUntil(action$.pipe(ofType(requestLogout))),
    catchError(epicErrorHandler(logger, 'onTestTokenExpiration')),
  )
