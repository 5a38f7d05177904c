import {
  catchError,
  distinctUntilChanged,
  filter,
  from,
  map,
  type Observable,
  of,
  switchMap,
  tap,
  timer,
} from 'rxjs'
import { USER_COLLECTION } from '~/auth/names'
import { isFault } from '~/core-utilities/failures'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import type { Services } from '~/platform/services'
import type { Loss } from './actions'
import { buildLogger } from './logger'

const logger = buildLogger('epics')

/** In ms: rights that are being changed refuse the record for a moment. */
const RETRY_TIME = 2500
/** So many refusals in a row are no such moment. */
const MOST_REFUSALS = 4

/** Who may not even read their own record has lost the session, and not the right to another one. */
const isSignedIn = (FirebaseUtil: Services['FirebaseUtil']) =>
  FirebaseUtil.firebaseRef([USER_COLLECTION, getSignedInUserId() ?? ''])
    .once('value')
    .then(
      () => true,
      () => false,
    )

/** Who was removed from an organization is refused for good, and told so at once. */
const wasRemoved = async (
  FirebaseUtil: Services['FirebaseUtil'],
  [collection, id]: [collection: string, id: string],
) => {
  if (collection !== ORGANIZATION_COLLECTION) return false
  const own = [`${USER_COLLECTION}-meta`, getSignedInUserId() ?? '', 'links', collection, id]
  return FirebaseUtil.firebaseRef(own)
    .once('value')
    .then(
      (membership) => !membership.exists(),
      () => false,
    )
}

/** Tells once that a record has gone, or is on its way out, or that the member may not see it any more. */
export const watchRecord = (
  { $domain, FirebaseUtil }: Pick<Services, '$domain' | 'FirebaseUtil'>,
  path: [collection: string, id: string],
): Observable<Loss> => {
  const [collection, id] = path
  let refusals = 0
  return FirebaseUtil.firebaseRef(path)
    .observe('value')
    .pipe(
      tap(() => {
        refusals = 0
      }),
      map((snapshot) =>
        !snapshot.exists() || snapshot.child('isDeleting').val() ? ('deleted' as const) : null,
      ),
      catchError((err, again$) => {
        const failure = [{ err }, `Cannot see whether ${path.join('/')} is deleted`] as const
        if (refusals) logger.debug(...failure)
        else logger[isFault(err) ? 'error' : 'info'](...failure)
        refusals += 1
        const later$ = timer(RETRY_TIME).pipe(
          switchMap(async () => refusals >= MOST_REFUSALS && (await isSignedIn(FirebaseUtil))),
        )
        return from(wasRemoved(FirebaseUtil, path)).pipe(
          switchMap((isLost) => (isLost ? [true] : later$)),
          switchMap((isLost) => {
            if (!isLost) return again$
            $domain.getDomainClass(collection)?.$$records.forget(id)
            return of('closed' as const)
          }),
        )
      }),
      distinctUntilChanged(),
      filter((loss) => loss !== null),
    )
}
