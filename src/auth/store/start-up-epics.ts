/*
 * Turns the start of the app into a sign-in, or into the news that there is none. `onInitAuth`
 * reads what the device holds and either signs in with it, asks for new tokens or gives up. The
 * answers come back as actions: a refusal goes through `onAuthError`, a server that stays silent
 * through `onServerUnreachable`, and a success through `onAuthSuccess`, which loads the member's
 * record. Paths that give up emit `initAuthComplete` with the error, and `onInitAuthComplete`
 * hands it on to the route guards that wait for it.
 */
import {
  catchError,
  concat,
  defer,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  of,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs'
import {
  authFirebase,
  firebaseAuthError,
  firebaseAuthSuccess,
  hydrateProfile,
  initAuth,
  initAuthComplete,
  lockSuccess,
  requestLogout,
  sessionExpired,
} from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { getLoginView } from '~/auth/route-states'
import { getIsAuthenticated } from '~/auth/selectors'
import { getTokenStatus, VALID } from '~/auth/tokens'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { isFault, judgeFailure } from '~/core-utilities/failures'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { readInTime } from '~/domain/realtime'
import { BY_ITSELF, stateGo } from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { refreshUserRequest, signupUserRequest } from './requests'
import { findDeviceOwner, loadSignIn, type StoredSignIn } from './stored-sign-in'
import { waitedLongEnough, welcome } from './welcome'

const logger = buildLogger('epics')

const isValid = (token: string | null): token is string => getTokenStatus(token) === VALID

/** How the app signs in with what the device holds. */
function resume({ profile, token, firebaseToken, refreshToken }: StoredSignIn): ReduxAction[] {
  const known = profile ? [hydrateProfile({ profile })] : []
  // Both tokens have to be valid, since the first goes into the store and the second signs in to
  // the database. One good token alone leads to the refresh, or to the login.
  if (isValid(token) && isValid(firebaseToken)) {
    logger.debug('REDUX::onInitAuth => lockSuccess + authFirebase')
    return [...known, lockSuccess({ profile, token, refreshToken }), authFirebase(firebaseToken)]
  }
  if (isPhoneBuild() && refreshToken) {
    logger.debug('REDUX::onInitAuth => requestRefreshedToken')
    return [...known, refreshUserRequest.actions.sendRequest({ refreshToken })]
  }
  logger.debug('REDUX::onInitAuth => initAuthComplete')
  // The profile is left out on purpose of `known`: with nobody signed in, the store must not show
  // whose device it was.
  return [initAuthComplete(null, null, 'onInitAuth')]
}

export const onInitAuth: Epic = (action$) =>
  action$.pipe(
    ofType(initAuth),
    switchMap(() => loadSignIn()),
    mergeMap((stored) => {
      // An error thrown here still has to end the wait of the route guards, so it becomes an
      // `initAuthComplete` instead of reaching the handler at the end of the stream.
      try {
        return resume(stored)
      } catch (err) {
        logger.error({ err }, 'onInitAuth failed to check stored auth state.')
        return of(initAuthComplete(err, null, 'onInitAuth'))
      }
    }),
    catchError(epicErrorHandler(logger, 'onInitAuth')),
  )

const { sendRequest, requestSuccess, requestError } = refreshUserRequest.actions

const errorOf = ({ payload }: ReduxAction) => (payload as { err?: unknown } | null)?.err

/**
 * Only a failed refresh can count as unreachable. A sign-up or a database sign-in that fails for
 * want of a network still goes through `onAuthError`.
 */
const isUnreachable = (action: ReduxAction) =>
  action.type === requestError.TYPE && judgeFailure(errorOf(action)) === 'passing'

/**
 * Ends the wait for a sign-in that has failed, so that the member can log in. Whoever is at work and
 * gets no new tokens hears it at once, and not in a later place without a network.
 */
export const onAuthError: Epic = (action$, store) =>
  action$.pipe(
    ofType(requestError, signupUserRequest.actions.requestError, firebaseAuthError),
    filter((action) => !isUnreachable(action)),
    map((action) => {
      // Applies to a refused refresh only. After a failed sign-up or database sign-in the code
      // below reports the error, also when somebody is signed in.
      if (action.type === requestError.TYPE && getIsAuthenticated(store.getState()))
        return sessionExpired()
      const level = isFault(errorOf(action)) ? 'error' : 'info'
      logger[level](`onAuthError failed. Warn user and allow login: ${action.type}`)
      // The payload may carry no error. The action itself then stands in, so that the guards do
      // not take the failure for a start without one.
      return initAuthComplete(errorOf(action) ?? action, null, 'onAuthError')
    }),
    catchError(epicErrorHandler(logger, 'onAuthError')),
  )

/**
 * A server that cannot be reached has refused nobody: the member starts with what the device holds,
 * and gets new tokens once there is a network.
 */
export const onServerUnreachable = injectEpic(
  ['AuthService', 'FirebaseUtil'],
  (action$, store, services) => {
    const by = 'onServerUnreachable'
    // A success counts as an answer too: either one stops the wait that began with the request.
    const answer$ = action$.pipe(ofType(requestSuccess, requestError))
    // Asks only whether there is a token and a known owner, not whether the token is still valid.
    // A phone whose tokens ended yesterday gets in this way.
    const start = ({ profile, token, refreshToken }: StoredSignIn, userId: string | null) =>
      token && userId
        ? concat(
            of(lockSuccess({ profile, token, refreshToken })),
            defer(() => {
              // Deferred, so that it runs only after `lockSuccess` has gone out. Called directly,
              // it would run while `concat` is still being put together.
              services.FirebaseUtil.awaitSignIn()
              return welcome(services, userId, by)
            }),
          )
        : of(initAuthComplete(new Error('The server cannot be reached'), null, by))
    // Two things lead here: a refresh that could not reach the server, and one without any answer
    // for too long. Somebody who has got in meanwhile is left alone, and a logout completes the
    // whole stream, so that a late read of the device cannot let the member in again.
    return merge(
      answer$.pipe(filter(isUnreachable)),
      action$.pipe(
        ofType(sendRequest),
        switchMap(() => waitedLongEnough().pipe(takeUntil(answer$))),
      ),
    ).pipe(
      filter(() => !getIsAuthenticated(store.getState())),
      switchMap(() => Promise.all([loadSignIn(), findDeviceOwner()])),
      switchMap(([stored, userId]) => start(stored, userId)),
      takeUntil(action$.pipe(ofType(requestLogout))),
      catchError(epicErrorHandler(logger, by)),
    )
  },
)

/** Tells the route guards. */
export const onInitAuthComplete = injectEpic(['AuthService'], (action$, _store, services) =>
  action$.pipe(
    ofType(initAuthComplete),
    tap(({ payload }) => services.AuthService.onInitAuthComplete(payload.err, payload.userId)),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onInitAuthComplete')),
  ),
)

/** Loads the member's record. Without it nobody counts as signed in, neither for pages nor for forms. */
export const onAuthSuccess = injectEpic(
  ['AuthService', 'FirebaseConnectionService', 'UserDomain'],
  (action$, _store, services) =>
    action$.pipe(
      ofType(firebaseAuthSuccess),
      switchMap(({ payload: { userId } }) =>
        defer(() =>
          readInTime(services.FirebaseConnectionService, (mayAsk) =>
            services.UserDomain.$get(userId as string, mayAsk),
          ),
        ).pipe(
          mergeMap((user) => {
            // The service is told even when there is no record, before the error is thrown. A
            // record that is found emits nothing further.
            services.AuthService._withUser(user)
            if (!user) throw new Error('There is no record of the user')
            return EMPTY
          }),
          catchError((err) => {
            // The error goes out before the change of page, so `onAuthError` can report it to the
            // guards first. A newer `firebaseAuthSuccess` drops a load that is still running.
            logger.error({ err }, 'onAuthSuccess failed to retrieve user. Redirecting to login')
            return of(firebaseAuthError(err), stateGo(getLoginView(), undefined, BY_ITSELF))
          }),
        ),
      ),
      catchError(epicErrorHandler(logger, 'onAuthSuccess')),
    ),
)
