import { combineLatest, map, merge, type Observable, of, switchMap, take, takeUntil } from 'rxjs'
import { API_URL } from '~/core-utilities/constants'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { ofType, type ReduxAction } from './action'
import { loadStoredState } from './persistence/storage-middleware'
import { pingServerError, pingServerSuccess } from './server/ping-actions'
import { firebaseAuthSuccess, requestLogout, sessionEnds$ } from './session-actions'

/**
 * One value, once: the server can be reached, the member is signed in and the stored state is back.
 * It never comes after a logout.
 */
const isAppReady$ = (action$: Observable<ReduxAction>) => {
  const reached$ = action$.pipe(ofType(pingServerSuccess))
  const pings$ = action$.pipe(
    ofType(pingServerSuccess, pingServerError),
    map(({ type }) => type === pingServerSuccess.TYPE),
  )
  return combineLatest([
    pings$,
    action$.pipe(ofType(firebaseAuthSuccess)),
    action$.pipe(ofType(loadStoredState)),
  ]).pipe(
    switchMap(([isReached]) => (isReached ? of(true) : reached$)),
    take(1),
    takeUntil(action$.pipe(ofType(requestLogout))),
  )
}

/** What every list, record and request starts from. */
export const BASE_REDUX_LIST_OPTIONS = {
  ...API_ACCESS,
  baseApiUrl: API_BASE,
  /** For server paths outside the API. */
  baseServerUrl: API_URL,
  isAppReady$,
  isOnline$: (action$: Observable<ReduxAction>) => action$.pipe(ofType(pingServerSuccess)),
  isOffline$: (action$: Observable<ReduxAction>) =>
    merge(action$.pipe(ofType(pingServerError)), sessionEnds$(action$)),
}
