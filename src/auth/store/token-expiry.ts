import {
  catchError,
  combineLatest,
  concat,
  defer,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  startWith,
  switchMap,
  take,
  takeUntil,
  timer,
  withLatestFrom,
} from 'rxjs'
import { onLocationChangeStart } from '~/app/navigation/location-actions'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { stateChangeSuccess, stateGo } from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { isInView } from '~/state/epics/view-changes'
import { pingServerSuccess } from '~/state/server/ping-actions'
import {
  firebaseAuthSuccess,
  initAuthComplete,
  requestLogout,
  sessionExpired,
  stateGoPostAuth,
  tokenRefreshed,
} from '../actions'
import { logger } from '../logger'
import { authStates, getLoginView } from '../route-states'
import { getApiToken, getUserId } from '../selectors'
import { EXPIRED, EXPIRING, getTokenStatus, loadRefreshToken, MIN } from '../tokens'
import { refreshUserRequest } from './requests'

const LONGEST_TIMER = 2 ** 31 - 1

/** A browser's own timer fires at once when it is to wait for more than 24 days. */
export const waitUntil = (moment: number): Observable<unknown> =>
  defer(() => {
    const left = moment - Date.now()
    return left > LONGEST_TIMER
      ? timer(LONGEST_TIMER).pipe(switchMap(() => waitUntil(moment)))
      : timer(Math.max(left, 0))
  })

/** Asks for new tokens, or does what is left to do without a refresh token. */
const refreshOr = (otherwise: Observable<ReduxAction>): Observable<ReduxAction> =>
  isPhoneBuild()
    ? defer(loadRefreshToken).pipe(
        catchError(() => of(null)),
        mergeMap((refreshToken) =>
          refreshToken ? of(refreshUserRequest.actions.sendRequest({ refreshToken })) : otherwise,
        ),
      )
    : otherwise

export const onExpired = () => refreshOr(of(sessionExpired()))
export const onExpiringSoon = () => refreshOr(EMPTY)

/**
 * Looks at the API token whenever the member moves, and whenever the server can be reached again.
 * New tokens are given a minute, or a device whose clock is ahead would ask without end.
 */
export const onTestTokenExpiration: Epic = (action$, store) =>
  combineLatest([
    merge(action$.pipe(ofType(onLocationChangeStart)), action$.pipe(ofType(pingServerSuccess))),
    action$.pipe(ofType(initAuthComplete), take(1)),
  ]).pipe(
    withLatestFrom(
      action$.pipe(
        ofType(tokenRefreshed),
        map(() => Date.now()),
        startWith(0),
      ),
    ),
    filter(([, refreshed]) => Date.now() - refreshed >= MIN),
    switchMap(() => {
      const status = getTokenStatus(getApiToken(store.getState()))
      if (status === EXPIRED) return onExpired()
      return status === EXPIRING ? onExpiringSoon() : EMPTY
    }),
    takeUntil(action$.pipe(ofType(requestLogout))),
    catchError(epicErrorHandler(logger, 'onTestTokenExpiration')),
  )

/**
 * Leads to the sign-in view, and from there back to the page that the member was on. Whoever has
 * stayed, to save what they were typing, is led there from the next page.
 */
export const onSessionExpired: Epic = (action$, store) =>
  action$.pipe(
    ofType(sessionExpired),
    switchMap(({ payload }) => {
      const leavePage = () => {
        const state = store.getState()
        const { currentState, currentParams } = state.router
        return isInView(state.router, Object.values(authStates))
          ? EMPTY
          : of(
              stateGoPostAuth(currentState.name, currentParams, getUserId(state)),
              stateGo(getLoginView()),
            )
      }
      return concat(
        of(initAuthComplete(payload.err, null, 'onSessionExpired')),
        action$.pipe(ofType(stateChangeSuccess), startWith(null), mergeMap(leavePage)),
      ).pipe(takeUntil(action$.pipe(ofType(firebaseAuthSuccess))))
    }),
    takeUntil(action$.pipe(ofType(requestLogout))),
    catchError(epicErrorHandler(logger, 'onSessionExpired')),
  )
