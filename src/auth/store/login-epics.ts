import {
  catchError,
  filter,
  from,
  map,
  merge,
  mergeMap,
  of,
  switchMap,
  take,
  takeUntil,
} from 'rxjs'
import { assignUserToModel } from '~/app/model/actions'
import { navStates } from '~/app/navigation/state-names'
import {
  authFirebase,
  firebaseAuthError,
  lockSuccess,
  requestLogout,
  sessionExpired,
  stateGoPostAuth,
  tokenRefreshed,
} from '~/auth/actions'
import { authStates } from '~/auth/route-states'
import {
  expiresIn,
  MIN,
  PROFILE,
  removeRefreshToken,
  saveRefreshToken,
  setClockBy,
  TOKEN,
} from '~/auth/tokens'
import type { Logger } from '~/core-utilities/logging/logger'
import { serverNow } from '~/core-utilities/server-time'
import { authCacheService } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { isInView } from '~/state/epics/view-changes'
import type { RequestSuccess } from '~/state/requests/request-actions'
import {
  type AuthTokenResponse,
  loginUserRequest,
  refreshUserRequest,
  signupUserRequest,
} from './requests'
import { onExpired, waitUntil } from './token-expiry'

function readReply({ payload }: ReduxAction<RequestSuccess<unknown>>) {
  const reply = (payload.ajaxResponse.response ?? {}) as Partial<AuthTokenResponse>
  if (reply.idToken) setClockBy(reply.idToken)
  return reply
}

/** The tokens first: whatever starts with the sign-in finds them in the store. */
const signIn = ({
  profile,
  idToken = '',
  refreshToken,
  firebaseToken = '',
}: Partial<AuthTokenResponse>) => [
  lockSuccess({ profile: profile ?? null, token: idToken, refreshToken }),
  authFirebase(firebaseToken),
]

/** Turns the answers of the sign-in service into a signed-in member, and keeps the tokens fresh. */
export class LoginEpics extends AbstractEpics {
  constructor(options: { logger: Logger }) {
    super(options)
    this.addEpics([
      // It hears of a success before the others sign in, which may fail at once.
      this.onSignInRefused,
      this.onLoginUser,
      this.onLockSuccess,
      this.onRefreshUser,
      this.onSignupUser,
    ])
  }

  onLoginUser = injectEpic(['audioNotificationService'], (action$, _store, services) =>
    action$.pipe(
      ofType(loginUserRequest.actions.requestSuccess),
      mergeMap((action) => {
        // Whether it can be heard is no matter of the sign-in.
        services.audioNotificationService.playLogin().catch(() => {})
        return signIn(readReply(action))
      }),
      catchError(epicErrorHandler(this.logger, 'onLoginUser')),
    ),
  )

  onSignupUser: Epic = (action$, store) =>
    action$.pipe(
      ofType(signupUserRequest.actions.requestSuccess),
      mergeMap((action) => {
        // Whoever signs up for an invitation goes on to answer it.
        const isInvited = isInView(store.getState().router, [authStates.invitationLogin])
        return from([
          ...(isInvited ? [] : [stateGoPostAuth(navStates.orgsList)]),
          ...signIn(readReply(action)),
        ])
      }),
      catchError(epicErrorHandler(this.logger, 'onSignupUser')),
    )

  onRefreshUser: Epic = (action$) =>
    action$.pipe(
      ofType(refreshUserRequest.actions.requestSuccess),
      mergeMap((action) => {
        const { idToken, firebaseToken } = readReply(action)
        if (idToken)
          return of(tokenRefreshed({ token: idToken }), authFirebase(firebaseToken ?? ''))
        removeRefreshToken().catch(() => {})
        const err = new Error('Refresh token is not valid')
        return of(refreshUserRequest.actions.requestError({ err }))
      }),
      takeUntil(action$.pipe(ofType(requestLogout))),
      catchError(epicErrorHandler(this.logger, 'onRefreshUser')),
    )

  /** Keeps the tokens on the device, and acts a minute before they run out. */
  onLockSuccess: Epic = (action$) =>
    merge(
      action$.pipe(
        ofType(lockSuccess),
        mergeMap(async ({ payload }) => {
          await this.storeBoth(payload)
          return expiresIn(payload.token) || 0
        }),
      ),
      action$.pipe(
        ofType(tokenRefreshed),
        mergeMap(async ({ payload }) => {
          await this.storeToken(payload.token)
          // New tokens that look expired come from a clock that is ahead.
          return Math.max(expiresIn(payload.token) || 0, 2 * MIN)
        }),
      ),
    ).pipe(
      switchMap((left) =>
        waitUntil(serverNow() + left - MIN).pipe(
          switchMap(onExpired),
          takeUntil(action$.pipe(ofType(sessionExpired))),
        ),
      ),
      takeUntil(action$.pipe(ofType(requestLogout))),
      catchError(epicErrorHandler(this.logger, 'onLockSuccess')),
    )

  /** A form that has been told of success hears when the sign-in fails after all. */
  onSignInRefused: Epic = (action$) => {
    const hasUser$ = action$.pipe(
      ofType(assignUserToModel),
      filter(({ payload }) => payload.user !== null),
    )
    return merge(
      ...[loginUserRequest.actions, signupUserRequest.actions].map((actions) =>
        action$.pipe(
          ofType(actions.requestSuccess),
          switchMap(() =>
            action$.pipe(ofType(firebaseAuthError, sessionExpired), take(1), takeUntil(hasUser$)),
          ),
          map(({ payload }) => actions.requestError(payload)),
        ),
      ),
    ).pipe(catchError(epicErrorHandler(this.logger, 'onSignInRefused')))
  }

  /** A device that keeps nothing still lets its member in. */
  private storeBoth = ({
    profile,
    token,
    refreshToken,
  }: ReturnType<typeof lockSuccess>['payload']) =>
    Promise.allSettled([
      authCacheService.setItem(PROFILE, profile),
      authCacheService.setItem(TOKEN, token),
      saveRefreshToken(refreshToken),
    ])

  private storeToken = (token: string) =>
    Promise.allSettled([authCacheService.setItem(TOKEN, token)])
}
