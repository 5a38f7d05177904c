import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  filter,
  from,
  map,
  mergeMap,
  type Observable,
  of,
  switchMap,
  takeUntil,
  tap,
  timer,
} from 'rxjs'
import { ASSET_COLLECTION } from '~/assets/names'
import { USER_COLLECTION } from '~/auth/names'
import { isFault } from '~/core-utilities/failures'
import { getId } from '~/core-utilities/links'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import type { Services } from '~/platform/services'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import { ofType, type ReduxAction } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { requestLogout } from '~/state/session-actions'
import {
  assetDeleted,
  assetProjectDeleted,
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationProfileToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  assignUserToModel,
  type Loss,
  organizationDeleted,
  organizationProfileDeleted,
  projectDeleted,
  userDeleted,
} from './actions'
import { buildLogger } from './logger'
import type { ModelRecords } from './model-state'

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
const watchRecord = (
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

/** Takes a record out of the model when it is deleted, after all who work with it were told. */
const createWatchDeletion = <Name extends keyof ModelRecords>(
  field: Name,
  collection: string,
  assign: { TYPE: string; (none: null): ReduxAction<{ [Key in Name]: object | null }> },
  deleted: typeof userDeleted,
): Epic =>
  injectEpic(['$domain', 'EventBus', 'FirebaseUtil'], (action$, _store, dependencies) =>
    action$.pipe(
      ofType(assign),
      map(({ payload }) => getId(payload[field])),
      distinctUntilChanged(),
      switchMap((id) => {
        if (!id) return EMPTY
        return watchRecord(dependencies, [collection, id]).pipe(
          takeUntil(action$.pipe(ofType(requestLogout))),
          mergeMap((loss) => {
            const event = `event:deleting:${field}`
            logger.debug(event)
            // They may still look at what goes away.
            dependencies.EventBus.broadcast(event)
            return [deleted(id, loss), assign(null)]
          }),
        )
      }),
      catchError(epicErrorHandler(logger, 'createWatchDeletion')),
    ),
  )

export const deletionEpics = [
  createWatchDeletion('user', USER_COLLECTION, assignUserToModel, userDeleted),
  createWatchDeletion(
    'organization',
    ORGANIZATION_COLLECTION,
    assignOrganizationToModel,
    organizationDeleted,
  ),
  createWatchDeletion(
    'orgProfile',
    PERSONNEL_COLLECTION,
    assignOrganizationProfileToModel,
    organizationProfileDeleted,
  ),
  createWatchDeletion('project', PROJECT_COLLECTION, assignProjectToModel, projectDeleted),
  createWatchDeletion('asset', ASSET_COLLECTION, assignAssetToModel, assetDeleted),
  createWatchDeletion(
    'assetProject',
    ASSET_PROJECT_COLLECTION,
    assignAssetProjectToModel,
    assetProjectDeleted,
  ),
]
