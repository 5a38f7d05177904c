/*
 * Watches the source of each current record and clears it from the model once it is lost. An
 * assignment sets the id to watch, and a loss leads to a broadcast, a deletion action and an
 * assignment of null. That null passes through the same stream and closes the watch, so one loss
 * is reported once. Each epic handles one field of the model and knows nothing of the others.
 */
import { catchError, distinctUntilChanged, EMPTY, map, mergeMap, switchMap, takeUntil } from 'rxjs'
import { ASSET_COLLECTION } from '~/assets/names'
import { USER_COLLECTION } from '~/auth/names'
import { getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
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
  organizationDeleted,
  organizationProfileDeleted,
  projectDeleted,
  userDeleted,
} from './actions'
import { buildLogger } from './logger'
import type { ModelRecords } from './model-state'
import { watchRecord } from './watch-record'

const logger = buildLogger('epics')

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
        // Switching to an empty stream drops the watch on the former record when the field becomes
        // none.
        if (!id) return EMPTY
        // A logout ends the watch without a loss, so records that can no longer be read then are
        // not taken for deleted. The next assignment of another id opens a new one.
        return watchRecord(dependencies, [collection, id]).pipe(
          takeUntil(action$.pipe(ofType(requestLogout))),
          mergeMap((loss) => {
            // For the field `project` this is `event:deleting:project`.
            const event = `event:deleting:${field}`
            logger.debug(event)
            // They may still look at what goes away.
            dependencies.EventBus.broadcast(event)
            // The deletion goes first, while the record is still in the model; the null then
            // removes it.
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
