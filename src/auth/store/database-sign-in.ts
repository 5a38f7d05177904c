import {
  catchError,
  connect,
  from,
  map,
  merge,
  mergeMap,
  NEVER,
  type Observable,
  of,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs'
import { authCacheService } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { Services } from '~/platform/services'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { getOnline$ } from '~/state/server/online-stream'
import {
  authFirebase,
  firebaseAuthError,
  firebaseAuthSuccess,
  initAuthComplete,
  requestLogout,
} from '../actions'
import type { DatabaseSignIn } from '../auth-service'
import { logger } from '../logger'
import { FIREBASE_TOKEN, getTokenUserId } from '../tokens'
import { clearFormerMember, findDeviceOwner } from './stored-sign-in'

type SignInServices = Pick<Services, 'AuthService' | 'FirebaseUtil'>

/** How long a member waits for the database before going on with what the device holds. */
const PATIENCE = 4000

export const waitedLongEnough = () =>
  getOnline$().pipe(
    switchMap((isOnline) => timer(isOnline ? PATIENCE : 0)),
    take(1),
    map(() => null),
  )

/** All in one turn: whoever the service answers now asks for the user's id right after. */
export function welcome(
  { AuthService }: Pick<Services, 'AuthService'>,
  userId: string | null,
  by: string,
  signIn: DatabaseSignIn | null = null,
) {
  AuthService.onFirebaseAuth(signIn ?? { uid: userId ?? '' })
  return of(firebaseAuthSuccess(userId), initAuthComplete(null, userId, by))
}

/** Leaves the device to the member: what another one has left there goes first, with this page. */
async function takeOver(token: string, userId: string | null) {
  const owner = await findDeviceOwner()
  const storing = authCacheService.setItem(FIREBASE_TOKEN, token).catch(() => {})
  if (!owner || owner === userId) return { isKnown: owner !== null, isLeaving: false }
  await storing
  await clearFormerMember()
  location.reload()
  return { isKnown: false, isLeaving: true }
}

function signIn(token: string, services: SignInServices): Observable<ReduxAction> {
  const by = 'onAuthFirebase'
  const refuse = (err: unknown) => of(firebaseAuthError(err), initAuthComplete(err, null, by))
  let userId: string | null
  try {
    userId = getTokenUserId(token)
  } catch (err) {
    return refuse(err)
  }
  return from(takeOver(token, userId)).pipe(
    switchMap(({ isKnown, isLeaving }) =>
      isLeaving
        ? NEVER
        : from(services.FirebaseUtil.signIn(token)).pipe(
            // Without a network the answer comes late: then the member is welcomed once more.
            connect((answer$) =>
              isKnown ? merge(answer$, waitedLongEnough().pipe(takeUntil(answer$))) : answer$,
            ),
            mergeMap((answer) => welcome(services, userId, by, answer)),
          ),
    ),
    catchError(refuse),
  )
}

/** Signs the realtime database in: every way to sign in ends here. */
export const onAuthFirebase = injectEpic(
  ['FirebaseUtil', 'AuthService'],
  (action$, _store, services) =>
    action$.pipe(
      ofType(authFirebase),
      switchMap(({ payload }) => signIn(payload.token, services)),
      takeUntil(action$.pipe(ofType(requestLogout))),
      catchError(epicErrorHandler(logger, 'onAuthFirebase')),
    ),
)
