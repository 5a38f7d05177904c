import {
  catchError,
  concat,
  connect,
  defer,
  from,
  map,
  merge,
  mergeMap,
  NEVER,
  type Observable,
  of,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs'
import {
  authFirebase,
  firebaseAuthError,
  initAuthComplete,
  requestLogout,
  sessionExpired,
} from '~/auth/actions'
import { buildLogger } from '~/auth/logger'
import { getIsAuthenticated } from '~/auth/selectors'
import { getTokenUserId, isNew } from '~/auth/tokens'
import { loadFreshPage } from '~/core-utilities/fresh-page'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { gotNoAnswer } from '~/platform/realtime-database'
import type { Services } from '~/platform/services'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { giveTargetTo } from './post-auth-target'
import { takeOverDevice } from './stored-sign-in'
import { refreshOr } from './token-expiry'
import { waitedLongEnough, welcome } from './welcome'

const logger = buildLogger('epics')

const BY = 'onAuthFirebase'

type SignInServices = Pick<Services, 'AuthService' | 'FirebaseUtil' | 'unsentWork'>

/** How often the database may fail while somebody waits at the form. */
const MOST_FAILURES = 3

/**
 * The database's answer. For a member who can start with what the device holds null comes before it, as soon
 * as the database is out of reach or takes too long.
 */
function askDatabase(token: string, { FirebaseUtil }: SignInServices, isOwner: boolean) {
  if (!isOwner) return from(FirebaseUtil.signIn(token, MOST_FAILURES))
  const begin = tap<null>(() => FirebaseUtil.awaitSignIn())
  return from(FirebaseUtil.signIn(token, 1)).pipe(
    catchError((error) => {
      if (!gotNoAnswer(error)) throw error
      const answer$ = defer(() => FirebaseUtil.signIn(token))
      return concat(of(null).pipe(begin), answer$)
    }),
    connect((answer$) => merge(answer$, waitedLongEnough().pipe(takeUntil(answer$), begin))),
  )
}

function signIn(
  token: string,
  services: SignInServices,
  isAtWork: () => boolean,
): Observable<ReduxAction> {
  const isStarting = !isAtWork()
  const refuse = (err: unknown) =>
    // Whoever has begun without the answer waits for the database in vain.
    isStarting && isAtWork()
      ? of(sessionExpired())
      : of(firebaseAuthError(err), initAuthComplete(err, null, BY))
  let userId: string | null
  try {
    userId = getTokenUserId(token)
  } catch (err) {
    return refuse(err)
  }
  // Without it the member begins at the home page.
  if (userId) giveTargetTo(userId).catch(() => {})
  return from(takeOverDevice(token, userId, services)).pipe(
    switchMap((device) => {
      if (device === 'needs a new page') {
        loadFreshPage()
        return NEVER
      }
      return isStarting
        ? askDatabase(token, services, device === 'was theirs')
        : services.FirebaseUtil.signIn(token)
    }),
    mergeMap((answer) => welcome(services, userId, BY, answer ?? undefined)),
    // By a clock that is behind, a token looks good for longer than it is.
    catchError((err) => (isNew(token) ? refuse(err) : refreshOr(refuse(err)))),
  )
}

/** Signs the realtime database in: every way to sign in ends here. */
export const onAuthFirebase = injectEpic(
  ['FirebaseUtil', 'AuthService', 'unsentWork'],
  (action$, store, services) =>
    action$.pipe(
      ofType(authFirebase),
      switchMap(({ payload }) =>
        merge(
          signIn(payload.token, services, () => getIsAuthenticated(store.getState())),
          services.FirebaseUtil.refused$.pipe(map(() => sessionExpired())),
        ).pipe(takeUntil(action$.pipe(ofType(sessionExpired)))),
      ),
      takeUntil(action$.pipe(ofType(requestLogout))),
      catchError(epicErrorHandler(logger, BY)),
    ),
)
